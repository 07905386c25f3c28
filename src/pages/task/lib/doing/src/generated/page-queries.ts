export interface PageQueries {

}
