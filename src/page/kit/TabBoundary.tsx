import { Component, type ReactNode } from 'react';
import { Note } from './Note.tsx';

export interface TabBoundaryProps {
  label: string;
  /** A new value forgets the error and tries again. */
  resetKey?: unknown;
  children: ReactNode;
}

/** Keeps a part of the page that cannot be drawn from taking the rest with it. */
export class TabBoundary extends Component<
  TabBoundaryProps,
  { error: unknown; failed: boolean; key: unknown }
> {
  override state = { error: undefined, failed: false, key: this.props.resetKey };

  static getDerivedStateFromError(error: unknown) {
    return { error, failed: true };
  }

  static getDerivedStateFromProps({ resetKey }: TabBoundaryProps, { key }: { key: unknown }) {
    return Object.is(resetKey, key) ? null : { error: undefined, failed: false, key: resetKey };
  }

  override render() {
    const { error, failed } = this.state;
    if (!failed) return this.props.children;
    return (
      <Note kind="error">
        Вкладка «{this.props.label}» не открылась из-за ошибки. Остальные вкладки работают. Пришлите,
        пожалуйста, этот текст:
        <pre>{textOf(error)}</pre>
      </Note>
    );
  }
}

function textOf(error: unknown): string {
  return (error instanceof Error && error.stack) || String(error);
}
