/** The package tells the types of its whole, and not of the one code that is used. */
declare module 'jsbarcode/bin/barcodes/CODE128/index.js' {
  export class CODE128 {
    constructor(text: string, options: object)
    /** Bars of equal width, dark ones as "1". */
    encode(): { data: string }
  }
}
