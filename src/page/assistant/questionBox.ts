/** The field that questions are typed into, while its panel is open. */
export function questionBox(): HTMLTextAreaElement | null {
  return document.querySelector(`#${QUESTION_BOX}`);
}

export const QUESTION_BOX = 'assistant-question';
