const SAMPLE_RATE = 16_000
/** In thousands a second. */
const BIT_RATE = 96
/** Safari doesn't always tell when it can't read a recording. */
const LONGEST_READING = 10_000

/** The sound of a recording as mp3: the only kind that speech recognition takes, and no browser makes. */
export async function toMp3(recording: Blob): Promise<Blob> {
  const [{ createMp3Encoder }, sound] = await Promise.all([
    import('./mp3Encoder'),
    decode(recording),
  ])
  const encoder = await createMp3Encoder()
  encoder.configure({ channels: 1, sampleRate: SAMPLE_RATE, bitrate: BIT_RATE })
  // The encoder goes on to write where its last answer lies.
  const parts = [encoder.encode([sound]).slice(), encoder.finalize().slice()]
  return new Blob(parts, { type: 'audio/mp3' })
}

async function decode(recording: Blob): Promise<Float32Array> {
  const context = new OfflineAudioContext(1, 1, SAMPLE_RATE)
  const reading = context.decodeAudioData(await recording.arrayBuffer())
  const limit = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('The recording could not be read')), LONGEST_READING)
  })
  return (await Promise.race([reading, limit])).getChannelData(0)
}
