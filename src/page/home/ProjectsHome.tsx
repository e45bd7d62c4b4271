import { useEffect, useMemo, useRef, useState } from 'react';
import type { ProjectDigest } from '../../core/records.ts';
import { Button, LinkButton } from '../kit/Button.tsx';
import { readText, writeText } from '../kit/browserStorage.ts';
import { HeaderBar } from '../kit/HeaderBar.tsx';
import { Note } from '../kit/Note.tsx';
import { translate } from '../kit/texts/translate.ts';
import { tip } from '../kit/tip.ts';
import { openSettings } from '../settings/openSettings.ts';
import { SettingsButton } from '../settings/SettingsButton.tsx';
import { ConsentBanner } from './ConsentBanner.tsx';
import { DraftCard } from './DraftCard.tsx';
import { LeftDrafts } from './LeftDrafts.tsx';
import {
  findProjects,
  GROUPINGS,
  type Grouping,
  groupProjects,
  type SortId,
  sortProjects,
} from './listedProjects.ts';
import styles from './ProjectsHome.module.css';
import { type ProjectAction, ProjectsList, type ProjectsView } from './ProjectsList.tsx';
import { ProjectsRail } from './ProjectsRail.tsx';
import { ProjectsTools } from './ProjectsTools.tsx';
import { SyncConflicts } from './SyncConflicts.tsx';
import { useProjects } from './useProjects.ts';

const GROUP_KEY = 'nivalocalc.pm.group';
const VIEW_KEY = 'nivalocalc.pm.view';

export interface ProjectsHomeProps {
  /** The project that was open last in this window. */
  current: {
    name: string;
    /** File of the project; absent: it lies in no file of the projects folder. */
    file?: string | undefined;
    /** Plan and figures of a draft that lies in no file. */
    digest: ProjectDigest | undefined;
    /** Nothing was done in the project yet. */
    blank: boolean;
    /** Time when the project last reached its file. */
    savedAt: number | undefined;
  };
  /** Waits until a save that is under way has ended. */
  onSettle: () => Promise<void>;
  onOpen: (file: string) => void;
  onContinue: () => void;
  /** Goes on with what a closed window has left in this place of the browser. */
  onOpenDraft: (place: number) => void;
  onNew: () => void;
  onOpenFile: () => void;
  onDeleted: (file: string) => void;
  /** Saves the draft into the projects folder. */
  onSaveCurrent: () => Promise<void>;
  /** Hears the names of all projects after every reading. */
  onList: (names: readonly string[]) => void;
}

/** Every day begins here: all projects of the folder, found by a few letters. */
export function ProjectsHome(props: ProjectsHomeProps) {
  const {
    current,
    onSettle,
    onOpen,
    onContinue,
    onOpenDraft,
    onNew,
    onOpenFile,
    onDeleted,
    onSaveCurrent,
    onList,
  } = props;
  const projects = useProjects(onList, onDeleted, current.savedAt);
  const { list = [], dir, error } = projects;
  const [search, setSearch] = useState('');
  const [status, setStatus] = useState('');
  const [sort, setSort] = useState<SortId>('modified');
  const [grouping, setGrouping] = useState(storedGrouping);
  const [view, setView] = useState<ProjectsView>(() => (readText(VIEW_KEY) === 'list' ? 'list' : 'tiles'));
  const [selected = current.file, setSelected] = useState<string>();

  const sorted = useMemo(() => sortProjects(list, sort), [list, sort]);
  const groups = useMemo(
    () => groupProjects(findProjects(sorted, search, status), grouping),
    [sorted, search, status, grouping],
  );
  const isEmpty = groups.every((group) => group.projects.length === 0);

  const newProject = useRef<HTMLButtonElement>(null);
  useEffect(() => {
    // The last tile took the focus with it.
    if (list.length === 0 && document.activeElement === document.body) newProject.current?.focus();
  }, [list.length]);

  /** The save of the project that was left may be giving its file another name: that one is looked up anew. */
  const latest = async (file: string) => {
    const listed = list.find((one) => one.file === file);
    const isListRight = current.file === undefined || list.some((one) => one.file === current.file);
    if (isListRight && file !== current.file) return listed;
    await onSettle();
    const now = (await projects.reload()) ?? [];
    const renamed = now.find(({ id }) => id !== undefined && id === listed?.id);
    return now.find((one) => one.file === file) ?? renamed ?? listed;
  };
  const act = async (action: ProjectAction, file: string) => {
    const project = await latest(file);
    if (!project) return;
    if (action === 'open') onOpen(project.file);
    else await projects[action](project);
  };
  const begun = useRef(new Set<string>());
  /** A button pressed twice does its work once: a double click makes one copy. */
  const actOnce = async (action: ProjectAction, file: string) => {
    const what = `${action} ${file}`;
    if (begun.current.has(what)) return;
    begun.current.add(what);
    await act(action, file).finally(() => begun.current.delete(what));
  };

  return (
    <div className={styles.home}>
      <HeaderBar logoHeight={34} crumbs={<h1>{translate('hdr.projects')}</h1>}>
        <SettingsButton />
      </HeaderBar>
      <div className={styles.body}>
        <ProjectsRail
          projects={list}
          status={status}
          onStatus={setStatus}
          grouping={grouping}
          onGrouping={(next) => {
            writeText(GROUP_KEY, next);
            setGrouping(next);
          }}
        >
          <Button ref={newProject} look="main" onClick={onNew}>
            + Новый проект
          </Button>
          <Button onClick={onOpenFile}>Открыть файл…</Button>
          {!current.blank && (
            <Button look="quiet" onClick={onContinue} title={`Вернуться к «${current.name}»`}>
              <span className={styles.back}>↩ Вернуться к «{current.name}»</span>
            </Button>
          )}
        </ProjectsRail>
        <main className={styles.main}>
          <ConsentBanner />
          <ProjectsTools
            search={search}
            onSearch={setSearch}
            sort={sort}
            onSort={setSort}
            view={view}
            onView={(next) => {
              writeText(VIEW_KEY, next);
              setView(next);
            }}
            onReload={projects.reload}
          />
          <div className={styles.scroll}>
            {error && (
              <Note kind="error" className={styles.note}>
                {`Папка проектов недоступна: ${error} Можно работать без неё — новый проект сохранится в браузере, файл — через «${translate('hdr.docs')} → ${translate('file.download')}». `}
                <LinkButton onClick={() => openSettings('folders')}>Выбрать папку проектов</LinkButton>
              </Note>
            )}
            <SyncConflicts />
            {!current.blank && current.file === undefined && (
              <DraftCard
                name={current.name}
                digest={current.digest}
                about="Черновик в браузере — ещё не сохранён в папку проектов."
                onContinue={onContinue}
                onSave={error ? undefined : onSaveCurrent}
              />
            )}
            <LeftDrafts onOpen={onOpenDraft} />
            {!projects.list ? (
              <p className={styles.loading}>Загрузка списка проектов…</p>
            ) : list.length === 0 && !error ? (
              <div className={styles.empty}>
                <p>Проектов пока нет. Начните с кнопки «+ Новый проект».</p>
                {dir && <p {...tip(dir)}>Папка проектов: {dir}</p>}
              </div>
            ) : isEmpty && !error ? (
              <p className={styles.empty}>Ничего не найдено.</p>
            ) : (
              <ProjectsList
                groups={groups}
                view={view}
                openFile={current.file}
                selected={selected}
                onSelect={setSelected}
                busy={projects.busy}
                onAction={actOnce}
              />
            )}
          </div>
        </main>
      </div>
    </div>
  );
}

function storedGrouping(): Grouping {
  const stored = readText(GROUP_KEY);
  return GROUPINGS.find(({ id }) => id === stored)?.id ?? 'none';
}
