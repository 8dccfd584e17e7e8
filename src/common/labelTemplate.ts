/** How labels look. */
export interface LabelViewConfig {
  id: string
  name: string
  /** Millimetres, as typed. */
  pageWidth: string
  pageHeight: string
  /** Of the black mark or the gap between two labels. */
  bline: string
  /** 1 has black marks, 2 gaps. Templates may hold it as text. */
  pageType: number | string
  /** For goods sold by weight: 1 by the kilogram, 2 by 500 g. */
  priceType: number | string
  /** The area that it was designed in; lengths are those of the design. */
  moveWidth: number
  moveHeight: number
  /** Of the phone that it was designed on, in pixels. Older templates don't tell. */
  screenWidth?: number
  data: LabelElement[]
}

/** Something on the label. Its place and size are pixels of the phone that it was designed on. */
export interface LabelElement {
  /** A field of `LabelData`, or "extra" for a text of its own. */
  id: string
  /** The field's caption, or that text. */
  content: string
  type: 'text' | 'barcode' | 'qrcode'
  left: number
  top: number
  width: string
  height: string
  fontSizeXMult: number
  fontSizeYMult: number
  showFieldName: boolean
  /** Stands upside down. */
  isRotation: boolean
}

/** The label printer that was chosen, and where it takes bytes. */
export interface LabelPrintDevice {
  deviceId: string
  name: string
  servcieId: string
  characterId: string
}
