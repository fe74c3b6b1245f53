const parse = (lines: string) =>
  lines
    .trim()
    .split('\n')
    .map(line => line.split(' ') as [string, ...string[]])

/** Each province with its cities. */
export const PROVINCES = parse(`
北京市 北京市
上海市 上海市
江苏省 南京市 苏州市 无锡市 常州市 徐州市
浙江省 杭州市 宁波市 温州市
广东省 广州市 深圳市 佛山市
四川省 成都市 绵阳市 宜宾市
云南省 昆明市 大理市
湖北省 武汉市 宜昌市`).map(([name, ...cities]) => ({ name, cities: cities.map(city => ({ name: city })) }))

/** Schools that the platform knows. An id is the place in this list. The last one's province isn't among those above. */
export const SCHOOLS = parse(`
东江信息职业技术学院 江苏省 苏州市 东江新区学府路88号
东江师范学院 江苏省 苏州市 东江新区育才路6号
云州工业学院 云南省 昆明市 云州大道120号
云州医学高等专科学校 云南省 昆明市 云州大道9号
临川艺术学院 浙江省 杭州市 临川路18号
南浦交通职业学院 湖北省 武汉市 南浦街66号
西屏农业大学 西屏省 西屏市 西屏镇1号`).map(([name, province, city, address], index) => ({
  id: index + 1,
  name,
  province: province!,
  city: city!,
  address: address!,
}))
