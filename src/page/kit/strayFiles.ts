import { say } from './notice.ts';

/**
 * A file that is let go beside the place for it would take the window away from the open project. Called once, when the
 * page starts. `hint` says where files go.
 */
export function refuseStrayFiles(hint: string): void {
  const refuse = (event: DragEvent) => {
    if (event.defaultPrevented || !event.dataTransfer?.types.includes('Files')) return;
    event.preventDefault();
    event.dataTransfer.dropEffect = 'none';
    say(hint);
  };
  window.addEventListener('dragover', refuse);
  window.addEventListener('drop', refuse);
}
