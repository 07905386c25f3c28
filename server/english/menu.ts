/** Menus. */
export default {
  主食: 'Mains',
  小食: 'Sides',
}
