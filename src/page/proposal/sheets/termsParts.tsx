import type { ReactNode } from 'react';
import { typographyRu } from '../../../core/text/typography.ts';
import { classes } from '../../kit/classes.ts';
import { KpArea } from './fields.tsx';
import type { SheetProps } from './sheetDoc.ts';

export interface TermsSectionProps extends SheetProps {
  heading: ReactNode;
}

export interface KpListEditorProps {
  label: string;
  items: readonly string[];
  editing: boolean;
  /** The list says what is not so. */
  no?: boolean;
  onChange: (items: string[]) => void;
}

/** A list with marks; while editing a text with a point in each line. */
export function KpListEditor({ label, items, editing, no = false, onChange }: KpListEditorProps) {
  if (editing) {
    return (
      <KpArea
        label={label}
        rows={Math.max(3, items.length + 1)}
        value={items.join('\n')}
        onChange={(text) => onChange(text.split('\n'))}
      />
    );
  }
  return (
    <ul className={classes('kpd-list', no && 'kpd-no')}>
      {items
        .filter((item) => item.trim() !== '')
        .map((item) => (
          <li key={item}>{typographyRu(item)}</li>
        ))}
    </ul>
  );
}
