/*
 * Draws the appendix sheet with up to two blocks, sources and accuracy limits, each of which can
 * be switched off. Which blocks remain decides both the title of the sheet and whether the row has
 * two columns or one. The sheet works from its props alone, so memo can skip it while they keep
 * their identity.
 */
import { memo } from 'react';
import { typographyRu } from '../../../core/text/typography.ts';
import { classes } from '../../kit/classes.ts';
import type { SheetProps } from './sheetDoc.ts';
import { KpBlockTitle, KpSheet, KpSheetTitle } from './sheetParts.tsx';

/** What the calculation rests on, and how far it reaches. */
export const AppendixSheet = memo(function AppendixSheet({ doc, m, on, hide }: SheetProps) {
  const { sources, limits } = m;
  const hasSources = on('sources');
  // Limits need a filled list besides the switch, whereas sources follow their switch alone.
  const hasLimits = on('limits') && limits.length > 0;
  const both = hasSources && hasLimits;
  // Used when the two blocks do not stand together. With sources on and an empty list of limits,
  // both is false, the title is «Нормы и источники» and the row gets the class kpd-one.
  const single = hasSources ? 'Нормы и источники' : 'Границы точности';
  return (
    <KpSheet doc={doc} id="appendix">
      <KpSheetTitle
        doc={doc}
        id="appendix"
        kicker="Приложение"
        title={both ? 'Нормы, источники и границы точности' : single}
      />
      <div className={classes('kpd-cols2 kpd-src-row', !both && 'kpd-one')}>
        {hasSources && (
          <div>
            <KpBlockTitle tools={hide('sources')}>Нормы и источники</KpBlockTitle>
            <dl className="kpd-srcs">
              {sources.map(({ name, what }) => (
                <div key={name}>
                  <dt>{typographyRu(name)}</dt>
                  <dd>{typographyRu(what)}</dd>
                </div>
              ))}
            </dl>
          </div>
        )}
        {hasLimits && (
          <div>
            <KpBlockTitle tools={hide('limits')}>Границы точности</KpBlockTitle>
            <ul className="kpd-list kpd-list-dot kpd-limits">
              {limits.map((text) => (
                <li key={text}>{typographyRu(text)}</li>
              ))}
            </ul>
          </div>
        )}
      </div>
    </KpSheet>
  );
});
