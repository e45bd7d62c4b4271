// Speech to text, by the browser's own recognition.
import { useEffect, useRef, useState } from 'react';
import { errorText } from '../kit/useRequest.ts';

/** What this page uses of the browser's recognizer; not every browser has one. */
interface Recognizer {
  lang: string;
  continuous: boolean;
  interimResults: boolean;
  onresult: ((event: RecognizedSpeech) => void) | null;
  onerror: ((event: { error: string }) => void) | null;
  onend: (() => void) | null;
  start(): void;
  stop(): void;
}

interface RecognizedSpeech {
  /** The first result that has changed. */
  resultIndex: number;
  results: ArrayLike<ArrayLike<{ transcript: string }> & { isFinal: boolean }>;
}

type SpeechWindow = Partial<Record<'SpeechRecognition' | 'webkitSpeechRecognition', new () => Recognizer>>;

const SPEECH_ERRORS = new Map([
  [
    'not-allowed',
    'Нет доступа к микрофону. Разрешите его в адресной строке браузера (значок замка или камеры).',
  ],
  ['service-not-allowed', 'Браузер не разрешил распознавание речи.'],
  ['audio-capture', 'Микрофон не найден.'],
  ['network', 'Распознавание речи не работает без интернета.'],
]);
const SILENCE = ['no-speech', 'aborted'];

export interface Dictation {
  supported: boolean;
  on: boolean;
  /** Words that were heard, but are not final yet. */
  interim: string;
  error: string | undefined;
  start: () => void;
  stop: () => void;
}

/** Dictation by the browser. `onText` gets each phrase once it is final. */
export function useDictation(onText: (text: string) => void): Dictation {
  const [on, setOn] = useState(false);
  const [interim, setInterim] = useState('');
  const [error, setError] = useState<string>();
  /** The recognizer that is wanted: it ends by itself after a pause and is started again. */
  const wanted = useRef<Recognizer>(undefined);
  const { SpeechRecognition, webkitSpeechRecognition } = window as SpeechWindow;
  const Recognition = SpeechRecognition ?? webkitSpeechRecognition;

  const stop = () => {
    const recognizer = wanted.current;
    wanted.current = undefined;
    recognizer?.stop();
    setOn(false);
    setInterim('');
  };
  const start = () => {
    if (!Recognition) return;
    setError(undefined);
    const recognizer = new Recognition();
    recognizer.lang = 'ru-RU';
    recognizer.continuous = true;
    recognizer.interimResults = true;
    recognizer.onresult = ({ resultIndex, results }) => {
      const heard = Array.from(results).slice(resultIndex);
      const textOf = (result: (typeof heard)[number]) => result[0]?.transcript ?? '';
      for (const result of heard) if (result.isFinal) onText(textOf(result).trim());
      const open = heard.filter(({ isFinal }) => !isFinal);
      if (wanted.current === recognizer) setInterim(open.map(textOf).join(''));
    };
    recognizer.onerror = ({ error: code }) => {
      if (SILENCE.includes(code)) return;
      setError(SPEECH_ERRORS.get(code) ?? `Ошибка распознавания: ${code}`);
      if (wanted.current === recognizer) wanted.current = undefined;
    };
    recognizer.onend = () => {
      if (wanted.current === recognizer) {
        try {
          recognizer.start();
          return;
        } catch {
          wanted.current = undefined;
        }
      }
      if (wanted.current) return; // another one has taken over
      setOn(false);
      setInterim('');
    };
    try {
      wanted.current = recognizer;
      recognizer.start();
      setOn(true);
    } catch (failure) {
      wanted.current = undefined;
      setError(errorText(failure));
    }
  };
  useEffect(
    () => () => {
      const recognizer = wanted.current;
      wanted.current = undefined;
      recognizer?.stop();
    },
    [],
  );
  return { supported: Recognition !== undefined, on, interim, error, start, stop };
}
