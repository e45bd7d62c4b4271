import { useMemo, useState } from 'react';
import { estimateOf, sceneOf } from '../../../core/project/derived.ts';
import { editKp } from '../../../core/project/edits/costEdits.ts';
import { DEFAULT_KP } from '../../../core/proposal/kpDefaults.ts';
import type { KpKind } from '../../../core/proposal/kpPdfName.ts';
import { withView3d } from '../../../core/proposal/view3d.ts';
import { askAssistant } from '../../assistant/askAssistant.ts';
import { useBrand } from '../../company/brandContext.ts';
import { Button, LinkButton } from '../../kit/Button.tsx';
import { Note } from '../../kit/Note.tsx';
import { Tabs } from '../../kit/Tabs.tsx';
import { translate } from '../../kit/texts/translate.ts';
import type { KpChange } from '../../proposal/editing.ts';
import { KpDocument } from '../../proposal/KpDocument.tsx';
import { KpSectionsMenu } from '../../proposal/KpSectionsMenu.tsx';
import { KpStyleMenu } from '../../proposal/KpStyleMenu.tsx';
import { downloadKpXlsx } from '../../proposal/kpWorkbook.ts';
import { printProposal } from '../../proposal/printProposal.tsx';
import { View3dDialog } from '../../proposal/view3d/View3dDialog.tsx';
import { openSettings } from '../../settings/openSettings.ts';
import type { Editor, EditorProps } from '../editor.ts';
import { type CostTab, costTab } from './costTab.ts';
import { EstimateScreen } from './EstimateScreen.tsx';
import styles from './ProposalScreen.module.css';

const TABS: readonly CostTab[] = ['short', 'full', 'estimate'];

/** What everything costs, and the proposal as it will be printed: the engineer writes on its sheets. */
export default function ProposalScreen({ editor }: EditorProps) {
  const tab = costTab.use();
  const [isTurning, setTurning] = useState(false);
  const turn = () => setTurning(true);
  return (
    <div className={styles.screen}>
      <Tabs
        label="Смета и КП"
        on={tab}
        onTab={costTab.set}
        tabs={TABS.map((id) => ({ id, title: translate(`kp.tab.${id}`) }))}
      >
        {tab !== 'estimate' && <ProposalTools editor={editor} kind={tab} onTurn={turn} />}
      </Tabs>
      {tab === 'estimate' ? (
        <EstimateScreen editor={editor} />
      ) : (
        <Proposal editor={editor} kind={tab} onTurn={turn} />
      )}
      {isTurning && <ProposalPicture editor={editor} onClose={() => setTurning(false)} />}
    </div>
  );
}

/** The dialog that sets from where the customer sees the object first. */
function ProposalPicture({ editor, onClose }: EditorProps & { onClose: () => void }) {
  const { project, edit } = editor;
  return (
    <View3dDialog
      scene={sceneOf(project)}
      value={project.cost?.kp.view3d}
      onSave={(view3d) => {
        edit((now) => editKp(now, (kp) => withView3d(kp, view3d)), 'push');
        onClose();
      }}
      onClose={onClose}
      onAskAi={askAssistant}
    />
  );
}

function Proposal({ editor, kind, onTurn }: ProposalProps) {
  const { project, prices, edit } = editor;
  const { brand } = useBrand();
  const hooks = useMemo(
    () => ({
      change: (change: KpChange) => edit((now) => editKp(now, change)),
      askAi: askAssistant,
      turnPicture: onTurn,
    }),
    [edit],
  );
  return (
    <div className={styles.sheets}>
      {!brand.name?.trim() && !brand.logo && (
        <Note
          kind="warn"
          action={<LinkButton onClick={() => openSettings('company')}>{translate('set.open')}</LinkButton>}
        >
          {translate('company.missing')}
        </Note>
      )}
      <KpDocument project={project} prices={prices} kind={kind} edit={hooks} />
    </div>
  );
}

interface ProposalProps {
  editor: Editor;
  kind: KpKind;
  /** Opens the dialog with the object's picture. */
  onTurn: () => void;
}

function ProposalTools({ editor, kind, onTurn }: ProposalProps) {
  const { project, prices, edit, file } = editor;
  const { brand } = useBrand();
  const kp = project.cost?.kp ?? DEFAULT_KP;
  const missing = estimateOf(project, prices).res.missing.length;
  const menu = { kp, change: (change: KpChange) => edit((now) => editKp(now, change), 'push') };
  return (
    <>
      {/* Room for what the button gains once a view is stored: the bar must not wrap then. */}
      {!kp.view3d && <span className={styles.reserved}>{translate('kp.view3d.set')}</span>}
      {missing > 0 && (
        <LinkButton className={styles.missing} onClick={() => costTab.set('estimate')}>
          нет цены у {missing} поз.
        </LinkButton>
      )}
      <KpStyleMenu {...menu} />
      <KpSectionsMenu {...menu} kind={kind} />
      <Button look="quiet" icon="rotate" onClick={onTurn}>
        {translate('kp.view3d')}
        {kp.view3d && translate('kp.view3d.set')}
      </Button>
      <Button
        look="quiet"
        icon="file"
        title={translate('kp.xlsx.hint')}
        onClick={() => downloadKpXlsx(project, prices, brand)}
      >
        {translate('kp.xlsx')}
      </Button>
      <Button look="main" icon="doc" onClick={() => printProposal(project, prices, kind, file)}>
        {translate('kp.pdf')}
      </Button>
    </>
  );
}
