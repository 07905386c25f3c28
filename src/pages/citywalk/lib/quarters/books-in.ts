/** The route books of a list answer, each with the key that opens it. */
export { booksIn } from '../books/book-record'
