import { translate } from '../../kit/texts/translate.ts';
import type { Editor } from '../editor.ts';

/** The heat balance of the open room, for another engineer. Its paper is loaded when somebody first wants it. */
export const reportDocument = {
  label: () => translate('docs.report'),
  hint: ({ rooms, room: { name } }: Editor) =>
    rooms.length > 1 ? translate('docs.reportRoom', { name }) : translate('docs.reportOne'),
  async run({ project, prices }: Editor) {
    const { printReport } = await import('../../proposal/report/printReport.tsx');
    printReport(project, prices.now);
  },
};
