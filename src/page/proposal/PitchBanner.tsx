import { estimateOf, kpModelOf } from '../../core/project/derived.ts';
import { kpBasis } from '../../core/proposal/content/snapshot.ts';
import type { KpPitch } from '../../core/records.ts';
import { Button, LinkButton } from '../kit/Button.tsx';
import { Note } from '../kit/Note.tsx';
import { withoutPitch } from './editing.ts';
import { useProposal } from './proposalInHand.ts';

export const KP_PITCH_PROMPT =
  'Продумай подачу этого КП под конкретный расчёт: почему заказчику стоит выбрать именно это решение и нас. Опирайся на решения и цифры расчёта и на похожие объекты из архива. Впиши в КП подзаголовок первого листа, три карточки и пункты «почему это решение для вас». Потом коротко перечисли, что написал и на чём основано.';

/** Above the sheets: who wrote the selling texts, and the assistant's help with them. */
export function PitchBanner() {
  const { project, prices, kp, edit } = useProposal();
  const { pitch } = kp;
  const basis = kpBasis(kpModelOf(project, prices).totalKw, estimateOf(project, prices).res.saleGross);
  const { text, button, isStale } = pitchState(pitch, basis);
  const prompt = isStale
    ? `${KP_PITCH_PROMPT} Расчёт изменился после прошлой версии текстов: обнови их под новые цифры.`
    : KP_PITCH_PROMPT;
  return (
    <Note
      kind={pitch && !isStale ? 'ok' : 'info'}
      action={
        <>
          <Button icon="spark" onClick={() => edit?.askAi?.(prompt)}>
            {button}
          </Button>
          {pitch && <LinkButton onClick={() => edit?.change(withoutPitch)}>вернуть автотексты</LinkButton>}
        </>
      }
    >
      {text}
    </Note>
  );
}

/** `basis`: the calculation as it is now. */
export function pitchState(
  pitch: KpPitch | undefined,
  basis: string,
): { text: string; button: string; isStale: boolean } {
  const isStale = Boolean(pitch?.basis) && pitch?.basis !== basis;
  const button = isStale ? 'Обновить' : pitch ? 'Переписать' : 'Продумать';
  return { isStale, button: `${button} с помощником`, text: pitchText(pitch, basis, isStale) };
}

function pitchText(pitch: KpPitch | undefined, basis: string, isStale: boolean): string {
  if (!pitch?.lead && !pitch?.key?.length && !pitch?.benefits?.length) {
    return 'Подзаголовок, три карточки и «почему мы» сейчас написаны автоматически. Помощник может продумать их под этот расчёт.';
  }
  if (isStale) {
    return `Расчёт изменился после того, как писалась подача КП (${pitch.basis} → ${basis}). Проверьте тексты или попросите помощника обновить их.`;
  }
  const author = pitch.by === 'engineer' ? 'вручную' : 'помощником';
  return `Подача КП написана ${author} под этот расчёт. Править можно прямо на листе или командой помощнику.`;
}
