import { Component, type ReactNode } from 'react';

export interface ErrorBoundaryProps {
  /** A new value forgets the error and tries again. */
  resetKey?: unknown;
  /** What stands there instead; gets the error's own text. */
  instead: (error: string) => ReactNode;
  children: ReactNode;
}

/** Keeps a part of the page that cannot be drawn from taking the rest with it. */
export class ErrorBoundary extends Component<
  ErrorBoundaryProps,
  { error: unknown; failed: boolean; key: unknown }
> {
  override state = { error: undefined, failed: false, key: this.props.resetKey };

  static getDerivedStateFromError(error: unknown) {
    return { error, failed: true };
  }

  static getDerivedStateFromProps({ resetKey }: ErrorBoundaryProps, { key }: { key: unknown }) {
    return Object.is(resetKey, key) ? null : { error: undefined, failed: false, key: resetKey };
  }

  override render() {
    const { error, failed } = this.state;
    return failed ? this.props.instead(textOf(error)) : this.props.children;
  }
}

function textOf(error: unknown): string {
  return (error instanceof Error && error.stack) || String(error);
}
