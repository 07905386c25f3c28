import { defineTexts } from '@/utils/i18n'

defineTexts({
  brandCartPage: {
    loadProblem: ['购物车没有加载出来', "Your cart didn't load"],
    guestNote: ['登录后，放进来的东西都在这里', "Log in to see what's in it"],
    pickAddress: ['请选择收货地址', 'Choose a delivery address'],
    spec: ['规格：{spec}', 'Option: {spec}'],
    left: ['只剩 {n} 件', 'Only {n} left'],
    soldOut: ['暂时没有货', 'Out of stock for now'],
    remove: ['删除', 'Delete'],
    keep: ['留着', 'Keep'],
    removeTitle: ['提示', 'Delete'],
    removeNote: ['确定从购物车删除该商品？', 'Remove this product from your cart?'],
    checkout: ['去结算', 'Check out'],
    submitting: ['提交中…', 'Ordering…'],
    chosen: ['已选 {n} 件', '{n} chosen'],
    empty: ['购物车还是空的', 'Your cart is empty'],
    browse: ['去逛逛', 'Look around'],
    chooseFirst: ['请选择商品', 'Choose a product first'],
    addressFirst: ['请先选择收货地址', 'Choose an address first'],
    oneShop: ['暂支持同一商家的商品合并结算，请分开选择', 'Only products from the same shop can be ordered together'],
    ordered: ['下单成功', 'Ordered'],
    orderFailed: ['下单失败', 'The order failed'],
    shareTitle: ['Pembrik 品牌好物', 'Pembrik · Brand finds'],
    sharePromo: ['共 {n} 件好物', '{n} good things'],
  },
})
