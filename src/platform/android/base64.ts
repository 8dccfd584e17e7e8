/** Messages to the phone are texts. */
export function toBase64(content: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    // The result is a data URL; cutting through its last comma turns 'data:text/plain;base64,QQ=='
    // into 'QQ=='.
    reader.addEventListener('load', () => resolve(String(reader.result).replace(/^.*,/, '')))
    reader.addEventListener('error', () => reject(reader.error))
    reader.readAsDataURL(content)
  })
}
