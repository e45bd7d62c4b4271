/*
 * Shows the state of the selling texts in one note, with a button that sends the assistant a
 * prompt and, once the proposal has a pitch of its own, a link that drops it. `pitchState` judges
 * the stored pitch against a basis worked out afresh on each render, and its answer sets the text,
 * the button and the prompt.
 */
import { estimateOf, kpModelOf } from '../../core/project/derived.ts';
import { kpBasis } from '../../core/proposal/content/snapshot.ts';
import { Button, LinkButton } from '../kit/Button.tsx';
import { Note } from '../kit/Note.tsx';
import { withoutPitch } from './editing.ts';
import { pitchState } from './pitchState.ts';
import { useProposal } from './proposalInHand.ts';

export const KP_PITCH_PROMPT =
  'Продумай подачу этого КП под конкретный расчёт: почему заказчику стоит выбрать именно это решение и нас. Опирайся на решения и цифры расчёта и на похожие объекты из архива. Впиши в КП подзаголовок первого листа, три карточки и пункты «почему это решение для вас». Потом коротко перечисли, что написал и на чём основано.';

/** The line above the sheets: who wrote the selling texts, and the assistant's help with them. */
export function PitchBanner() {
  const { project, prices, kp, edit } = useProposal();
  const { pitch } = kp;
  // Built from the present project and prices, so a change in either can make the stored texts
  // stale.
  const basis = kpBasis(kpModelOf(project, prices).totalKw, estimateOf(project, prices).res.saleGross);
  const { text, button, isStale } = pitchState(pitch, basis);
  // Stale texts get the same prompt with one more sentence, which asks to bring them up to the new
  // figures.
  const prompt = isStale
    ? `${KP_PITCH_PROMPT} Расчёт изменился после прошлой версии текстов: обнови их под новые цифры.`
    : KP_PITCH_PROMPT;
  // The note is "ok" only for a pitch that is not stale; without a pitch it is "info". Where
  // `edit` or its `askAi` is absent, the click does nothing.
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
