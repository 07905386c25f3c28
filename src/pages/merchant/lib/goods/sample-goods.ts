/** Shows merchants without products what a shop can look like. No server knows them. */
export const SAMPLE_GOODS = [
  { id: 1, name: '品牌A限定礼盒', price: '299.00', points: '500', sales: 85, status: 'on', color: '#E5EAFF', picture: 'gift-box' },
  { id: 2, name: '品牌B联名T恤', price: '189.00', points: '300', sales: 72, status: 'on', color: '#FFF6E5', picture: 'tshirt' },
  { id: 3, name: '品牌C护肤套装', price: '399.00', points: '800', sales: 58, status: 'on', color: '#E5F3FF', picture: 'perfume' },
  { id: 4, name: '品牌D数码配件', price: '89.00', points: '150', sales: 45, status: 'off', color: '#F5E5FF', picture: 'headphones' },
]
