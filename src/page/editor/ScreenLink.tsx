import type { ReactNode } from 'react';
import type { ScreenId } from '../../core/screens.ts';
import { LinkButton } from '../kit/Button.tsx';
import type { Editor } from './editor.ts';

/** Leads from one screen of the open room to another; plain text where the editor has no such screen. */
export function ScreenLink({ editor, to, children }: { editor: Editor; to: ScreenId; children: ReactNode }) {
  return editor.has(to) ? <LinkButton onClick={() => editor.goTo(to)}>{children}</LinkButton> : children;
}
