import { computed, DestroyRef, inject, signal, Signal } from '@angular/core';

export interface Recording {
  sound: Blob;
  /** The format that was chosen, such as `audio/webm;codecs=opus`. */
  format: string;
  /** Whole seconds, at least 1. */
  seconds: number;
}

export interface RecorderHow {
  /** The first one that the browser can write is taken. */
  formats?: readonly string[];
  /** Bits a second: 32,000 is clear speech at 240 kB a minute. */
  bits?: number;
  /** The recording ends by itself after so many seconds. */
  longest?: number;
}

export interface VoiceRecorder {
  readonly recording: Signal<boolean>;
  /** Whole seconds recorded so far. */
  readonly seconds: Signal<number>;
  /** Asks for the microphone and records until `stop` or the time limit; null when the recording was thrown away. */
  readonly record: () => Promise<Recording | null>;
  readonly stop: () => void;
  /** Throws the recording away, also one that still waits for the microphone. */
  readonly cancel: () => void;
}

/** The person or the machine gives no microphone. */
export class NoMicrophone extends Error {}

const FORMATS = ['audio/webm;codecs=opus', 'audio/webm', 'audio/mp4'] as const;

/**
 * Records speech, one note at a time. What is still being recorded when its screen goes is thrown away:
 *
 *   voz = voiceRecorder({ longest: 120 });
 *   const nota = await this.voz.record();
 */
export function voiceRecorder({ formats = FORMATS, bits = 32_000, longest = 120 }: RecorderHow = {}): VoiceRecorder {
  const startedAt = signal(0);
  const seconds = signal(0);
  /** The recording that stands; another one in its place means that it was thrown away. */
  let current: { recorder?: MediaRecorder } | null = null;

  const stop = (): void => {
    if (current?.recorder?.state === 'recording') current.recorder.stop();
  };
  const forget = (): void => {
    current = null;
    startedAt.set(0);
    seconds.set(0);
  };
  const cancel = (): void => {
    const { recorder } = current ?? {};
    forget();
    if (recorder?.state === 'recording') recorder.stop();
  };

  const record = async (): Promise<Recording | null> => {
    cancel();
    const mine: typeof current = (current = {});
    const thrownAway = (): boolean => current !== mine;
    const microphone = await openMicrophone();
    let ticker: ReturnType<typeof setInterval> | undefined;
    try {
      // Granted late, when nobody waits for it any more.
      if (thrownAway()) return null;
      const format = formats.find((one) => MediaRecorder.isTypeSupported(one)) ?? formats.at(-1) ?? '';
      const recorder = new MediaRecorder(microphone, { mimeType: format, audioBitsPerSecond: bits });
      mine.recorder = recorder;
      const pieces: Blob[] = [];
      recorder.ondataavailable = ({ data }) => {
        if (data.size) pieces.push(data);
      };
      const ended = new Promise<void>((resolve) => {
        recorder.onstop = () => {
          resolve();
        };
      });
      // In one piece: in slices the file would not know its length.
      recorder.start();
      const start = Date.now();
      const elapsed = (): number => Math.floor((Date.now() - start) / 1000);
      seconds.set(0);
      startedAt.set(start);
      ticker = setInterval(() => {
        seconds.set(elapsed());
        if (elapsed() >= longest) stop();
      }, 250);
      await ended;
      return thrownAway() ? null : { sound: new Blob(pieces, { type: format }), format, seconds: Math.max(1, elapsed()) };
    } finally {
      clearInterval(ticker);
      for (const track of microphone.getTracks()) track.stop();
      if (!thrownAway()) forget();
    }
  };

  inject(DestroyRef).onDestroy(cancel);
  return { recording: computed(() => startedAt() > 0), seconds: seconds.asReadonly(), record, stop, cancel };
}

async function openMicrophone(): Promise<MediaStream> {
  try {
    // Without a secure address the browser has no `mediaDevices` at all.
    return await navigator.mediaDevices.getUserMedia({ audio: true });
  } catch (error) {
    throw new NoMicrophone('There is no microphone', { cause: error });
  }
}
