// What the banner above the sheets says of the selling texts.
import type { KpPitch } from '../../core/records.ts';

/** What is said of the selling texts. `basis`: the calculation as it is now. */
export function pitchState(
  pitch: KpPitch | undefined,
  basis: string,
): { text: string; button: string; isStale: boolean } {
  const isStale = Boolean(pitch?.basis) && pitch?.basis !== basis;
  const button = isStale ? 'Обновить' : pitch ? 'Переписать' : 'Продумать';
  return { isStale, button: `${button} с помощником`, text: pitchText(pitch, basis, isStale) };
}

/** Whether the engineer or the assistant has written any of the selling texts. */
export function hasOwnTexts(pitch: KpPitch | undefined): boolean {
  return Boolean(pitch?.lead || pitch?.key?.length || pitch?.benefits?.length);
}

function pitchText(pitch: KpPitch | undefined, basis: string, isStale: boolean): string {
  if (!pitch || !hasOwnTexts(pitch)) {
    return 'Подзаголовок, три карточки и «почему мы» сейчас написаны автоматически. Помощник может продумать их под этот расчёт.';
  }
  if (isStale) {
    return `Расчёт изменился после того, как писалась подача КП (${pitch.basis} → ${basis}). Проверьте тексты или попросите помощника обновить их.`;
  }
  const author = pitch.by === 'engineer' ? 'вручную' : 'помощником';
  return `Подача КП написана ${author} под этот расчёт. Править можно прямо на листе или командой помощнику.`;
}
