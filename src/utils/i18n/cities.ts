/** Cities, their provinces and districts as English texts call them. Streets and shops keep the names that stand on their signs. */
import { hasOwn } from '@/utils/fields'

const ENGLISH_NAMES: Record<string, string> = {
  北京: 'Beijing',
  上海: 'Shanghai',
  广州: 'Guangzhou',
  深圳: 'Shenzhen',
  杭州: 'Hangzhou',
  苏州: 'Suzhou',
  南京: 'Nanjing',
  成都: 'Chengdu',
  重庆: 'Chongqing',
  武汉: 'Wuhan',
  西安: "Xi'an",
  长沙: 'Changsha',
  青岛: 'Qingdao',
  昆明: 'Kunming',
  厦门: 'Xiamen',
  海口: 'Haikou',
  三亚: 'Sanya',
  万宁: 'Wanning',
}

/** Districts by their full names: 西湖 alone is a lake. */
const ENGLISH_REGIONS: Record<string, string> = {
  浙江: 'Zhejiang',
  江苏: 'Jiangsu',
  广东: 'Guangdong',
  海南: 'Hainan',
  四川: 'Sichuan',
  湖北: 'Hubei',
  湖南: 'Hunan',
  陕西: 'Shaanxi',
  福建: 'Fujian',
  山东: 'Shandong',
  云南: 'Yunnan',

  上城区: 'Shangcheng',
  拱墅区: 'Gongshu',
  西湖区: 'Xihu',
  滨江区: 'Binjiang',
  萧山区: 'Xiaoshan',
  余杭区: 'Yuhang',
  临平区: 'Linping',
  钱塘区: 'Qiantang',
  荔湾区: 'Liwan',
  越秀区: 'Yuexiu',
  海珠区: 'Haizhu',
  天河区: 'Tianhe',
  黄浦区: 'Huangpu',
  徐汇区: 'Xuhui',
  静安区: "Jing'an",
  长宁区: 'Changning',
  姑苏区: 'Gusu',
  秦淮区: 'Qinhuai',
  南山区: 'Nanshan',
  东城区: 'Dongcheng',
  青羊区: 'Qingyang',
  思明区: 'Siming',
}

/** The city that somebody typed in either language. */
export function cityNamed(typed: string): string {
  const name = typed.replace(/市$/, '')
  return Object.keys(ENGLISH_NAMES).find((city) => ENGLISH_NAMES[city]!.toLowerCase() === name.toLowerCase()) ?? name
}

/** One that is not among them keeps its own name. */
export function englishCity(city: string): string {
  // Not every answer knows one.
  if (!city) return ''
  const name = city.replace(/[市省]$/, '')
  const names = hasOwn(ENGLISH_NAMES, name) ? ENGLISH_NAMES : ENGLISH_REGIONS
  return hasOwn(names, name) ? names[name]! : city
}
