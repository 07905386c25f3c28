/** The archive of universities. */
export default {
  本科: 'Undergraduate',
  专科: 'Junior college',
  双一流: 'Double First-Class',
  语言: 'Languages',
  体育: 'Sports',
  民族: 'Ethnic studies',
  政法: 'Law and politics',
  浙江省: 'Zhejiang Province',
  广东省: 'Guangdong Province',
  '综合:1,水利:1,医学:4,体育:0': 'General:1,Water engineering:1,Medicine:4,Sports:0',
  '理工:3': 'Science and technology:3',
  '商场、小店和车站在学校 1.5km 内，附近高校按 3km 直线距离计算。':
    'Malls, shops and stations lie within 1.5 km of the school, other schools within 3 km.',
  没有找到这个校区: "This campus can't be found",
  这所高校的周边配套尚未采集: "What's around this school hasn't been mapped yet",
  还不知道这所学校在哪里: "We don't know yet where this school lies",
}
