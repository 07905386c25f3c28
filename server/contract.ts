/**
 * The records of the server beside the types with which the app reads them. Nothing here runs: when one side changes a
 * field, the type check fails in this file and names it.
 */
import type { AddressRecord, BrandRecord, GamePlaySession, OrderRecord, ProductRecord, StoreRecord, TaskRecord } from '@/api/types'
import type { LevelRecord, UserLevelRecord } from '@/api/modules/level'
import type { MakeupInfo } from '@/api/modules/signin'
import type { TaskVerification } from '@/api/modules/task'
import type { UserProfile } from '@/api/modules/user'
import type { addressRecord } from './domain/addresses'
import type { brandRecord, storeRecord } from './domain/brands'
import type { startRound } from './domain/games'
import type { profileOf } from './domain/members'
import type { orderDetail } from './domain/order-record'
import type { productDetail } from './domain/product-record'
import type { makeupState } from './domain/signin'
import type { Verdict } from './domain/task-proof'
import type { taskRecord } from './domain/task-record'
import type { levelRecord, levelState } from './families/user'

type Read<Wanted, Sent extends Wanted> = Sent

export type Contract = [
  Read<AddressRecord, ReturnType<typeof addressRecord>>,
  Read<BrandRecord, ReturnType<typeof brandRecord>>,
  Read<StoreRecord, ReturnType<typeof storeRecord>>,
  Read<GamePlaySession, ReturnType<typeof startRound>>,
  Read<UserProfile, ReturnType<typeof profileOf>>,
  Read<OrderRecord, ReturnType<typeof orderDetail>>,
  Read<ProductRecord, ReturnType<typeof productDetail>>,
  Read<MakeupInfo, ReturnType<typeof makeupState>>,
  Read<TaskVerification, Verdict>,
  Read<TaskRecord, ReturnType<typeof taskRecord>>,
  Read<LevelRecord, ReturnType<typeof levelRecord>>,
  Read<UserLevelRecord, ReturnType<typeof levelState>>,
]
