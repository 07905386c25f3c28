/**
 * The judge of a game that members play in rooms. It knows seats by their names, never members, and takes and gives plain
 * data, which the room keeps between two calls:
 *
 *   defineReferee('connect_four', { seats: () => ['black', 'white'], seconds: () => 60, begin, turn, play, outcome, show })
 */
import type { Input } from '../input'

export interface Outcome {
  /** Such as "black_win"; "resign" when somebody gave up. */
  result: string
  /** The seats that have won; none in a draw. */
  winners: readonly string[]
  /** The seat that gave up. */
  resigned?: string
}

export interface Referee<Table = unknown, Options extends object = object> {
  /** What the maker of a room chooses. A quick match brings those together who chose the same. */
  options?: (input: Input) => Options
  /** In the order in which they are taken. */
  seats: (options: Options) => readonly string[]
  /** Sets the table once all seats are taken. */
  begin: (options: Options, seats: readonly string[]) => Table
  /** Who is to move; empty while nobody is. */
  turn: (table: Table) => string
  /** How long it may take until `overdue`. */
  seconds: (table: Table) => number
  /** The table after a move, whose two numbers mean what the game says. It refuses what the rules forbid. */
  play: (table: Table, seat: string, move: { row: number; col: number }) => Table
  /** What the clock does when nobody moved in time, twice in a row at most. Without it, or a table from it, who was to move has given up. */
  overdue?: (table: Table) => Table | undefined
  /** What follows when somebody gives up or leaves: the table at which the others play on, or who has won. Without it, all others have. */
  gaveUp?: (table: Table, seat: string) => { table: Table } | { winners: readonly string[] }
  /** Set once it is over. */
  outcome: (table: Table) => Outcome | undefined
  /** What joins the room's answers, as this seat may see it. Only those of its `moves` are sent that the app lacks. */
  show: (table: Table, seat: string) => object & { moves?: { seq: number }[] }
}

const referees = new Map<string, Referee>()
export const defineReferee = <Table, Options extends object>(game: string, referee: Referee<Table, Options>) =>
  void referees.set(game, referee as unknown as Referee)
export const refereeOf = (game: string) => referees.get(game)
