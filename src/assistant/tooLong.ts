// A conversation that no longer fits into the window of its model. Each service says it in English words of its own.

const REASONS =
  /context[ _](length|size|window|limit)|prompt is too long|request[ _]too[ _]large|input (length|token count)/i;

/** Whether a service refused a question for its length. `reason`: what the service says. */
export function isTooLong({ status, reason }: { status: number; reason: string }): boolean {
  return status === 413 || REASONS.test(reason);
}

/** What the user reads about a question that is too long. `isFirst`: a new conversation would not help. */
export function tooLongText(isFirst: boolean): string {
  return isFirst
    ? 'Вопрос вместе с данными проекта не помещается в окно модели. Приложите меньше файлов или выберите модель с бо́льшим окном.'
    : 'Разговор стал слишком длинным для модели. Нажмите «Новый разговор» и спросите ещё раз.';
}
