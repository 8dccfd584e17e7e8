/** Code that loads only when it is needed hasn't come. */
export class MissingCode extends Error {
  override name = 'MissingCode'

  constructor(
    readonly load: () => Promise<unknown>,
    cause: unknown,
  ) {
    super(String(cause))
  }
}

/** Rejects with a `MissingCode`, by which `screens/missingCode.ts` helps whoever waits for it. */
export async function loadCode<Code>(load: () => Promise<Code>): Promise<Code> {
  try {
    return await load()
  } catch (error) {
    throw new MissingCode(load, error)
  }
}
