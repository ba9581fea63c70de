/*
 * Turns a compact text of provinces, cities and districts into the nested table that the address
 * call answers with. The text is read once, when the module loads, and cities are filed under
 * their province's code, districts under their city's.
 */
import { getAllAddress } from '../../src/api/core'
import { answers } from '../routes'
import type { RegionTable } from '../../src/api/core'
import type { Area } from '../routes'

/** A province, then each of its cities with some of its districts: the last two digits of the code, then the name. */
const places = `
110000 北京市
110100 北京市 01东城区 02西城区 05朝阳区 06丰台区 08海淀区
120000 天津市
120100 天津市 01和平区 02河东区 03河西区 04南开区
130000 河北省
130100 石家庄市 02长安区 04桥西区 05新华区
140000 山西省
140100 太原市 05小店区 06迎泽区 07杏花岭区
150000 内蒙古自治区
150100 呼和浩特市 02新城区 03回民区 05赛罕区
210000 辽宁省
210100 沈阳市 02和平区 03沈河区 04大东区
210200 大连市 02中山区 03西岗区 04沙河口区
220000 吉林省
220100 长春市 02南关区 03宽城区 04朝阳区
230000 黑龙江省
230100 哈尔滨市 02道里区 03南岗区 04道外区
310000 上海市
310100 上海市 01黄浦区 04徐汇区 05长宁区 06静安区 07普陀区 10杨浦区 12闵行区 15浦东新区
320000 江苏省
320100 南京市 02玄武区 04秦淮区 05建邺区 06鼓楼区
320500 苏州市 05虎丘区 06吴中区 07相城区 08姑苏区
330000 浙江省
330100 杭州市 02上城区 05拱墅区 06西湖区 08滨江区 09萧山区 10余杭区 14钱塘区
330200 宁波市 03海曙区 05江北区 12鄞州区
340000 安徽省
340100 合肥市 02瑶海区 03庐阳区 04蜀山区
350000 福建省
350100 福州市 02鼓楼区 03台江区 04仓山区
350200 厦门市 03思明区 06湖里区
360000 江西省
360100 南昌市 02东湖区 03西湖区
370000 山东省
370100 济南市 02历下区 03市中区
370200 青岛市 02市南区 03市北区
410000 河南省
410100 郑州市 02中原区 03二七区 05金水区
420000 湖北省
420100 武汉市 02江岸区 03江汉区 06武昌区 11洪山区
430000 湖南省
430100 长沙市 02芙蓉区 03天心区 04岳麓区
440000 广东省
440100 广州市 03荔湾区 04越秀区 05海珠区 06天河区
440300 深圳市 03罗湖区 04福田区 05南山区
450000 广西壮族自治区
450100 南宁市 02兴宁区 03青秀区
460000 海南省
460100 海口市 05秀英区 06龙华区 08美兰区
500000 重庆市
500100 重庆市 03渝中区 05江北区 06沙坪坝区
510000 四川省
510100 成都市 04锦江区 05青羊区 06金牛区 07武侯区
520000 贵州省
520100 贵阳市 02南明区 03云岩区
530000 云南省
530100 昆明市 02五华区 03盘龙区
540000 西藏自治区
540100 拉萨市 02城关区
610000 陕西省
610100 西安市 02新城区 03碑林区 13雁塔区
620000 甘肃省
620100 兰州市 02城关区 03七里河区
630000 青海省
630100 西宁市 02城东区 03城中区
640000 宁夏回族自治区
640100 银川市 04兴庆区 05西夏区
650000 新疆维吾尔自治区
650100 乌鲁木齐市 02天山区 03沙依巴克区
710000 台湾省
810000 香港特别行政区
820000 澳门特别行政区
`

const country = { CN: '中国', NZ: '新西兰', AU: '澳大利亚', JP: '日本', KR: '韩国', SG: '新加坡', MY: '马来西亚' }

function readTable(): RegionTable {
  const table: RegionTable = { country, provinces: {}, citys: {}, areas: {} }
  for (const line of places.trim().split('\n')) {
    // Single spaces part the fields, so a name must not contain one: the rest would be read as a
    // district.
    const [code, name, ...districts] = line.split(' ') as [string, string, ...string[]]
    const province = `${code.slice(0, 2)}0000`
    // A code that ends in 0000 is its own province. One without city lines, such as 710000, gets
    // no entry in citys.
    if (code === province) {
      table.provinces[code] = name
      continue
    }
    // For a province's first city there is nothing to spread yet, which adds no keys.
    table.citys[province] = { ...table.citys[province], [code]: name }
    // The city's first four digits and the district's two make the full code: 330100 with '08滨江区'
    // gives 330108.
    table.areas[code] = Object.fromEntries(
      districts.map(district => [code.slice(0, 4) + district.slice(0, 2), district.slice(2)]),
    )
  }
  return table
}

/**
 * One object shared by all answers, so callers must not change it.
 */
export const regionTable = readTable()

export const regions: Area = {
  signedIn: [answers(getAllAddress, () => regionTable)],
}
