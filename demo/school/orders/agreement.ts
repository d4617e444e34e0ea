/** The address of an order's contract. It ends with a signature, like addresses of a real storage service. */
export const agreementOf = (orderNo: string) =>
  `/cdn/data/file/${encodeURIComponent('课程服务协议')}-${orderNo}.pdf?expires=1.8e9&sign=a.b%2Fc`
