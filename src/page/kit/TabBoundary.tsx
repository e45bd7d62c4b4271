import type { ReactNode } from 'react';
import { ErrorBoundary } from './ErrorBoundary.tsx';
import { Note } from './Note.tsx';

export interface TabBoundaryProps {
  label: string;
  /** A new value forgets the error and tries again. */
  resetKey?: unknown;
  children: ReactNode;
}

/** One tab of the page: when it cannot be drawn, the others go on working. */
export function TabBoundary({ label, resetKey, children }: TabBoundaryProps) {
  return (
    <ErrorBoundary
      resetKey={resetKey}
      instead={(error) => (
        <Note kind="error">
          Вкладка «{label}» не открылась из-за ошибки. Остальные вкладки работают. Пришлите, пожалуйста, этот
          текст:
          <pre>{error}</pre>
        </Note>
      )}
    >
      {children}
    </ErrorBoundary>
  );
}
