/** The bar codes on our own labels: EAN-13 with a number that shops give themselves, made from that of the product. */
const OWN_LABEL = '200'

function checkDigit(digits: string): number {
  const sum = [...digits].reduce((total, digit, place) => total + Number(digit) * (place % 2 ? 3 : 1), 0)
  return (10 - (sum % 10)) % 10
}

export function barcodeOf(productId: number): string {
  const digits = OWN_LABEL + String(productId).padStart(9, '0')
  return digits + checkDigit(digits)
}

/** 0 for a code that is not on any label of ours, or was misread. */
export function productOfBarcode(barcode: string): number {
  const id = barcode.startsWith(OWN_LABEL) ? Number(barcode.slice(3, 12)) : 0
  return id && barcodeOf(id) === barcode ? id : 0
}
