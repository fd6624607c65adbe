import { WordText, wordToHtml } from './word-to-html';

/* Converts Word documents beside the page: hundreds of pages with photos take seconds. */
addEventListener('message', ({ data }: MessageEvent<ArrayBuffer>) => {
  wordToHtml(data).then(
    (text: WordText) => {
      postMessage(text);
    },
    () => {
      postMessage(null);
    },
  );
});
