/*
 * The alarm of an SOS, a two-tone siren that can be played in a loop, as a WAV on the standard output:
 *   npx tsx scripts/brand/siren.ts | lame --quiet -m m -b 64 - public/assets/sounds/sos-alarm.mp3
 */
const RATE = 44_100;
const TONES = [960, 770, 960, 770];
const TONE_SECONDS = 0.5;
/** Each tone swells and fades so long (s), or the change would click. */
const EDGE_SECONDS = 0.012;

const samples = TONES.flatMap((frequency) =>
  Array.from({ length: RATE * TONE_SECONDS }, (_, index) => {
    const time = index / RATE;
    const loudness = Math.min(1, time / EDGE_SECONDS, (TONE_SECONDS - time) / EDGE_SECONDS);
    // Overtones carry the alarm over the noise of a control room.
    const wave = [1, 0.45, 0.3, 0.12].reduce((sum, part, overtone) => {
      return sum + part * Math.sin(2 * Math.PI * frequency * (overtone + 1) * time);
    }, 0);
    return Math.round(wave * loudness * 16_000);
  }),
);

const wav = Buffer.alloc(44 + samples.length * 2);
wav.write('RIFF', 0);
wav.writeUInt32LE(36 + samples.length * 2, 4);
wav.write('WAVEfmt ', 8);
wav.writeUInt32LE(16, 16);
wav.writeUInt16LE(1, 20);
wav.writeUInt16LE(1, 22);
wav.writeUInt32LE(RATE, 24);
wav.writeUInt32LE(RATE * 2, 28);
wav.writeUInt16LE(2, 32);
wav.writeUInt16LE(16, 34);
wav.write('data', 36);
wav.writeUInt32LE(samples.length * 2, 40);
samples.forEach((sample, index) => wav.writeInt16LE(sample, 44 + index * 2));
process.stdout.write(wav);
