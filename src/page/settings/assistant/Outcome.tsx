import { Note } from '../../kit/Note.tsx';

/** What became of the press of a button; it comes into sight, since the section is longer than its window. */
export function Outcome({ isError = false, children }: { isError?: boolean; children: string }) {
  return (
    <div ref={comeIntoSight}>
      <Note kind={isError ? 'error' : 'ok'}>{children}</Note>
    </div>
  );
}

function comeIntoSight(element: HTMLElement | null): void {
  element?.scrollIntoView({ block: 'nearest' });
}
