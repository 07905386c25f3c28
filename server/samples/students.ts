/** Who studies where in the sample world. */
export interface SampleStudent {
  member_id: number
  school_id: number
  real_name: string
  department: string
  grade: string
  state: 'pending' | 'verified' | 'rejected'
  /** How long ago it was decided, or sent in. */
  days: number
  reason?: string
}

const student = (
  member_id: number,
  school_id: number,
  real_name: string,
  department: string,
  grade: string,
  days: number,
  state: SampleStudent['state'] = 'verified',
  reason = '',
): SampleStudent => ({ member_id, school_id, real_name, department, grade, state, days, reason })

export const SAMPLE_STUDENTS = [
  student(9, 1, '陆小鹿', '人文学院', '2024 级', 30),
  student(5, 1, '周以安', '建筑学院', '2025 级研究生', 200),
  student(3, 1, '周建平', '', '', 90),
  student(4, 8, '林木木', '舞台美术系', '2023 级', 120),
  student(6, 9, '何知夏', '历史系', '2024 级研究生', 60),
  // Has left the school since.
  student(7, 1, '陈皮', '食品学院', '2022 级研究生', 1500),
  student(10, 4, '大橘', '', '2025 级', 2, 'rejected', '学生证内页看不清，换一张亮一点的照片'),
  student(12, 2, '江一帆', '机械学院', '2025 级研究生', 0, 'pending'),
]
