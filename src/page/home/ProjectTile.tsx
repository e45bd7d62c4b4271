/*
 * Draws one project as a focusable tile whose content is filled in lazily. The outer cell is
 * rendered for the whole list, so the list can find it by `data-file`, focus it and move over it
 * with the arrows; plan, texts and buttons follow once `useNear` reports it near. The tile has no
 * handlers of its own: clicks and keys bubble up to the grid in `ProjectsList`. The table rows
 * take the same props.
 */
import { memo } from 'react';
import { fmtRelative, fmtWhen } from '../../core/text/dates.ts';
import { Button, IconButton } from '../kit/Button.tsx';
import { tip } from '../kit/tip.ts';
import { useNear } from '../kit/useNear.ts';
import { objectTypeTitle } from '../project/objectTypeTexts.ts';
import { type ListedProject, powerText, saleText, statusOf } from './listedProjects.ts';
import { PlanThumb } from './PlanThumb.tsx';
import styles from './ProjectTile.module.css';
import { StatusBadge } from './StatusBadge.tsx';

export interface ProjectItemProps {
  /**
   * `memo` compares this by reference, so a changed project has to arrive as a new object or the
   * tile keeps its old look.
   */
  project: ListedProject;
  /** Drawn without waiting for the list to be scrolled to it. */
  atOnce: boolean;
  /** The tile is that of the open project. */
  isOpen: boolean;
  /**
   * Independent of `isOpen`: another tile can be selected while the open one keeps its badge.
   */
  isSelected: boolean;
  isBusy: boolean;
  /** The keyboard enters the list here. */
  isEntry: boolean;
}

/** One project with its plan. Its list hears what is pressed on it: `data-file`, and `data-do` of the buttons. */
export const ProjectTile = memo(function ProjectTile(props: ProjectItemProps) {
  const { project, atOnce, isOpen, isSelected, isBusy, isEntry } = props;
  const { ref, near } = useNear<HTMLDivElement>(atOnce);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a cell of tiles that flow as the window allows
    <div
      ref={ref}
      role="gridcell"
      className={styles.tile}
      data-file={project.file}
      tabIndex={isEntry ? 0 : -1}
      aria-label={project.name}
      aria-selected={isSelected}
      aria-busy={isBusy || undefined}
    >
      {near && <TileContent project={project} isOpen={isOpen} />}
    </div>
  );
});

/**
 * The digest may be absent. Then the power and price are left out, while name, place, status and
 * date still stand. The price is tested against undefined, so a price of 0 is shown, but 0
 * chambers are not.
 */
function TileContent({ project, isOpen }: Pick<ProjectItemProps, 'project' | 'isOpen'>) {
  const { name, city, customer, modified, chambers, digest } = project;
  const kind = kindText(project);
  return (
    <>
      <div className={styles.plan}>
        <PlanThumb digest={digest} />
        <div className={styles.badges}>
          {isOpen && <span className={styles.open}>открыт</span>}
          {kind && <span>{kind}</span>}
        </div>
      </div>
      <div className={styles.text}>
        <strong {...tip(name)}>{name}</strong>
        <span className={styles.place}>{[city, customer].filter(Boolean).join(' · ') || '—'}</span>
        <span className={styles.figures}>
          <StatusBadge status={statusOf(project)} />
          {digest && (
            <span>
              {powerText(digest.q0Kw)} кВт
              {digest.saleGross !== undefined && ` · ${saleText(digest.saleGross, project)}`}
            </span>
          )}
        </span>
        <div className={styles.foot}>
          <small {...tip(fmtWhen(modified))}>
            {fmtRelative(modified)}
            {chambers > 0 && ` · ${chambers} пом.`}
          </small>
          <div className={styles.actions}>
            <IconButton icon="copy" size={14} title="Копия проекта" data-do="copy" />
            <IconButton
              icon="trash"
              size={14}
              title="Удалить (в корзину папки проектов)"
              aria-label="Удалить"
              data-do="remove"
            />
            <Button look="quiet" data-do="open">
              Открыть
            </Button>
          </div>
        </div>
      </div>
    </>
  );
}

function kindText({ digest }: ListedProject): string | undefined {
  // An object type wins over the kind: a reconstruction with a type shows only the type's title.
  // Without a digest there is no badge.
  if (digest?.type) return objectTypeTitle(digest.type).toLowerCase();
  return digest?.kind === 'reconstruction' ? 'реконструкция' : undefined;
}
