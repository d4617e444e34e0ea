/** The document of an order: its address ends in a signature, as that of a real storage does. */
export const agreementOf = (orderNo: string) =>
  `/cdn/data/file/${encodeURIComponent('课程服务协议')}-${orderNo}.pdf?expires=1.8e9&sign=a.b%2Fc`
