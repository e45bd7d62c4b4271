// Views among which the assistant chooses one for the first sheet of the proposal.
import { normCam } from '../../../core/proposal/view3d.ts';
import type { ViewCamera } from '../../../core/records.ts';

export interface CandidateView {
  n: number;
  cam: ViewCamera;
}

const AROUND = 8;
const FROM_ABOVE = 62;

/** Views from all around the object, beginning with the automatic one, and one from above. */
export function candidateViews({ az, ...auto }: ViewCamera, canopy: boolean): CandidateView[] {
  const around = Array.from({ length: AROUND }, (_, i) => ({ az: az + i * 45, el: canopy ? 30 : 35 }));
  return [...around, { az, el: FROM_ABOVE }].map((turn, i) => ({
    n: i + 1,
    cam: normCam({ ...auto, ...turn }),
  }));
}

/** Asks for one edit of the project; its angles are numbers as a program writes them. */
export function view3dPrompt(views: readonly CandidateView[], canopy: boolean): string {
  const list = views.map(({ n, cam: { az, el } }) => `№${n} — az ${az}°, el ${el}°`).join('; ');
  return [
    `Выбери лучший ракурс общего вида ${canopy ? 'склада под навесом' : 'склада'} для первого листа КП (печать A4, картинка во всю ширину листа).`,
    `Приложены ${views.length} пронумерованных ракурсов той же сцены: ${list}.`,
    'Что важно: склад читается сразу целиком; видны камеры, их двери и агрегаты с трассами; подписи помещений не перекрывают друг друга и оборудование; ничего важного не спрятано за стенами; длинная сторона склада хорошо видна; нет неудачного вида «в лоб» или почти сверху.',
    'Поставь выбранный ракурс одной правкой edit_project: action "kp", field "view3d", value {az, el} (можно уточнить угол между кандидатами и добавить zoom до 1,3, если склад мелкий в кадре). Потом в двух предложениях объясни выбор. Другие поля не меняй.',
  ].join('\n');
}
