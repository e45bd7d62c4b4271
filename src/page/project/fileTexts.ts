// What the program says and asks about the file of the open project.
import { fmtWhen } from '../../core/text/dates.ts';

export function newerTrouble(modified: number): string {
  return `Файл проекта в папке новее (${fmtWhen(modified)}). Автосохранение остановлено. Ctrl+S — открыть свежую версию или сохранить это окно поверх.`;
}

export function openFreshQuestion(modified: number): string {
  return `Файл проекта в папке новее (${fmtWhen(modified)}): его сохранили в другом окне или на другом ПК. В этом окне есть несохранённые правки.

ОК — открыть свежую версию из папки (правки этого окна пропадут).
Отмена — оставить окно как есть.`;
}

export function overwriteQuestion(modified: number): string {
  return `Сохранить проект этого окна ПОВЕРХ более нового файла от ${fmtWhen(modified)}?

Новая версия из папки останется только в «.versions».`;
}

export function replaceQuestion(name: string): string {
  return `В папке проектов уже есть проект с именем «${name}».

ОК — заменить его (прежняя версия останется в «.versions»).
Отмена — не сохранять; переименуйте проект в реквизитах объекта.`;
}

export function loseQuestion(name: string, why: string): string {
  return `Правки проекта «${name}» не сохранены: ${why}

ОК — всё равно перейти к другому проекту (правки пропадут).
Отмена — остаться в этом.`;
}

export function freshText(name: string, modified: number): string {
  return `Загружена свежая версия «${name}» из папки проектов (сохранена ${fmtWhen(modified)} в другом окне или на другом ПК).`;
}

export function leftBehindText(name: string): string {
  return `Проект «${name}» остался в прежней папке. Ctrl+S сохранит его и в новую.`;
}

/** Name of the copy that keeps edits which the project's own file did not take. */
export function draftName(name: string, now: number): string {
  const moment = fmtWhen(now)
    .replace(/\.\d{4}/, '')
    .replace(/[.:]/g, '-');
  return `${name} (черновик ${moment})`;
}

/** Two proposals have one number, and each has its own file. */
export function sameNumberText(number: string): string {
  return `№ ${number} есть и у другого проекта: проверьте номер КП.`;
}

/** A save has given the proposal another number. */
export function otherNumberText(before: string, now: number): string {
  return `№ ${before} уже у другого проекта: это предложение получило № ${now}.`;
}
