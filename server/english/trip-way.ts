/** On the way through a trip: without a signal, in the rain, and how to get away. */
export default {
  没有站点: 'No stops',
  这份行程还没有站点: 'This trip has no stops yet',
  距离和时间都是估算: 'Distances and times are estimates',
  从这里出发: 'Start here',
  '步行 {n} 分钟': '{n} min on foot',
  '坐地铁 {n} 分钟': '{n} min by train',
  '骑行 {n} 分钟': '{n} min by bike',
  '打车 {n} 分钟': '{n} min by taxi',
  '{=side}约 {n} 米': '{side}, about {n} m',
  '{=side}约 {n} 公里': '{side}, about {n} km',
  '{=side}约 {n} 公里，在{start}坐{=line}到{end}': '{side}, about {n} km: {line} from {start} to {end}',
  '{=side}约 {n} 公里，在{start}坐{=line}到{middle}，换{=next}到{end}':
    '{side}, about {n} km: {line} from {start} to {middle}, then {next} to {end}',
  '{=side}约 {n} 公里，在{start}坐{=line}到{middle}，换{=next}到{second}，换{=last}到{end}':
    '{side}, about {n} km: {line} from {start} to {middle}, {next} to {second}, then {last} to {end}',
  往东: 'Go east',
  往东北: 'Go northeast',
  往北: 'Go north',
  往西北: 'Go northwest',
  往西: 'Go west',
  往西南: 'Go southwest',
  往南: 'Go south',
  往东南: 'Go southeast',

  '只换还没到的户外站，室内、吃饭和住的都不动': 'Only outdoor stops ahead are swapped. Indoor ones, meals and nights stay',
  '换上的都在原来那站 {n} 米以内': 'Each new stop is within {n} m of the one that it replaces',
  '换完把每天的先后重新排过，让路最短': 'Each day is then put in the order with the shortest way',
  不下雨的日子照原计划走: 'Dry days stay as planned',
  '这趟已经走完了，不用再换': 'You have walked this trip: nothing is left to swap',
  没有可以换的户外站: 'There is no outdoor stop to swap',
  '要多走 {n} 米，比原计划多 {percent}%': '{n} m more on foot: {percent}% more than planned',
}
