/** What the sample members say about what they have tried. Their applications name the report. */
interface SampleReport {
  id: number
  member: number
  /**
   * Id of an entry in SAMPLE_APPLICATIONS, whose member and trial must be the same as here. A
   * first report is named back by the `report` of that entry; a later review, such as 7 for
   * application 100001, is not, as the entry goes on pointing at report 1.
   */
  application: number
  trial: number
  /**
   * Follows from the trial but is written out each time: trial 2 goes with product 11 in all three
   * of its reports.
   */
  product: number
  /**
   * First reports come four days after their application, which is when trialBookings books the
   * reward: application 100001 is 34 days old and report 1 is 30. Moving one means moving the
   * other. Comments in SAMPLE_REPORT_COMMENTS have to be younger than the report they answer.
   */
  hoursAgo: number
  /** Written after the report. */
  is_review?: number
  rating: number
  /**
   * The two later reviews go without one.
   */
  title?: string
  content: string
  /**
   * Names below the images, without the leading folder or the .png, unlike the photos of
   * SAMPLE_TRIPS, which are whole paths.
   */
  pictures?: string[]
}

export const SAMPLE_REPORTS: SampleReport[] = [
  {
    id: 1,
    member: 1,
    application: 100001,
    trial: 2,
    product: 11,
    hoursAgo: 30 * 24,
    rating: 5,
    title: '两周下来，手背不起皮了',
    content:
      '每天洗六七次手，以前到了晚上手背发紧。换了这块以后不紧了，泡沫细，冲得也干净。\n桂花味很淡，洗完十分钟就闻不到，想留香的要失望。皂盒记得选带孔的，泡着水化得快。',
    pictures: ['products/soap-close', 'products/soap-parcel'],
  },
  {
    id: 2,
    member: 2,
    application: 100002,
    trial: 2,
    product: 11,
    hoursAgo: 26 * 24,
    rating: 4,
    title: '孩子肯多洗几遍手了',
    content: '形状正好放进小孩的手里。扣一颗星是因为用到一半会裂成两块，捏在一起还能用。',
  },
  {
    id: 3,
    member: 3,
    application: 100003,
    trial: 3,
    product: 110,
    hoursAgo: 18 * 24,
    rating: 5,
    title: '“湖水”在米色纸上最好看',
    content: '三支都写了一页。杨梅偏紫，湖水带一点灰，枯叶干了以后颜色会分两层。出墨顺，放了一晚上笔尖也没干。',
    pictures: ['products/ink-close'],
  },
  {
    id: 4,
    member: 4,
    application: 100004,
    trial: 8,
    product: 18,
    hoursAgo: 15 * 24,
    rating: 4,
    title: '装了电脑和四本书，走了一天',
    content: '底是双层的，放在地上不怕湿。肩带宽，不勒。里面只有一个小袋，钥匙要翻半天。',
    pictures: ['products/bookbag-close', 'products/bookbag-parcel', 'scenes/bookshelf'],
  },
  {
    id: 5,
    member: 5,
    application: 100005,
    trial: 6,
    product: 111,
    hoursAgo: 11 * 24,
    rating: 3,
    title: '吸水真快，前三次会掉毛',
    content: '跑完步擦汗，一下就干爽。头三次洗都掉毛，要单独洗。第四次开始正常了。',
  },
  {
    id: 6,
    member: 1,
    application: 100006,
    trial: 3,
    product: 110,
    hoursAgo: 8 * 24,
    rating: 4,
    title: '写日记够用半年',
    content: '每天一页，两周只下去一点点。洗笔容易，沾到手上要两天才掉。',
  },
  {
    id: 7,
    member: 1,
    application: 100001,
    trial: 2,
    product: 11,
    hoursAgo: 12 * 24,
    is_review: 1,
    rating: 5,
    content: '用完了，自己又买了两块。',
  },
  {
    id: 8,
    member: 4,
    application: 100004,
    trial: 8,
    product: 18,
    hoursAgo: 6 * 24,
    is_review: 1,
    rating: 4,
    content: '背了一周，形状没有塌。颜色比图上深一点。',
  },
]

/** [report, member, hours ago, words] */
export const SAMPLE_REPORT_COMMENTS: [report: number, member: number, hoursAgo: number, words: string][] = [
  [1, 3, 28 * 24, '皂盒这一句太有用了，我的就是泡化的。'],
  [1, 6, 20 * 24, '敏感的手能用吗？'],
  [1, 2, 19 * 24, '我家孩子手容易红，用了没事。'],
  [3, 5, 12 * 24, '求一张“枯叶”的照片！'],
  [4, 2, 9 * 24, '钥匙挂在小袋的扣子上就好找了。'],
]
