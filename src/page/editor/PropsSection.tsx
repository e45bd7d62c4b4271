import { useState } from 'react';
import { countChecks, stepLoadKw } from '../../core/project/checks/checks.ts';
import { balanceOf } from '../../core/project/derived.ts';
import { objectTypeId, objectTypeOf } from '../../core/project/objectTypes.ts';
import { isChamberStep } from '../../core/project/workspace.ts';
import type { Remark } from '../../core/remark.ts';
import { isCooled } from '../../core/room/purpose.ts';
import { SCREEN_TITLES, type ScreenId } from '../../core/screens.ts';
import { numDisplay } from '../../core/text/numbers.ts';
import { PropsPanel } from '../kit/PropsPanel.tsx';
import { TabBoundary } from '../kit/TabBoundary.tsx';
import { StepTabs } from '../kit/Tabs.tsx';
import { BalanceDrawer } from './balance/BalanceDrawer.tsx';
import type { Editor } from './editor.ts';
import { PropsHead } from './PropsHead.tsx';
import { PANELS, panelOf, screensOf } from './screens.tsx';
import { ChamberStepBody } from './stepBody/ChamberStepBody.tsx';
import type { Workspace } from './useEditor.ts';

export interface PropsSectionProps {
  workspace: Workspace;
  checks: readonly Remark[];
}

/** The panel of properties: what it is about, the steps of that, and their fields. */
export function PropsSection({ workspace, checks }: PropsSectionProps) {
  const { editor, prefs, setPrefs } = workspace;
  const { stage, screen, room } = editor;
  // The last stages are about the whole object; there its properties come and go over their own panel.
  const aboutObject = stage === 'build' || stage === 'cost';
  const [objectOpen, setObjectOpen] = useState(false);
  const focus = aboutObject ? 'object' : editor.focus;
  const onObject = aboutObject ? () => setObjectOpen(!objectOpen) : () => editor.setFocus('object');

  return (
    <PropsPanel
      width={prefs.sideW}
      onWidth={(sideW) => setPrefs({ sideW })}
      onReset={() => setPrefs({ sideW: undefined })}
      folded={prefs.folded[stage] === true}
      onFold={(folded) => setPrefs({ folded: { ...prefs.folded, [stage]: folded } })}
      scrollKey={`${stage} ${screen} ${focus}`}
      head={
        <>
          <PropsHead editor={editor} focus={focus} checks={checks} onObject={onObject} />
          {focus === 'room' && isCooled(room.input) && (
            <StepTabs on={screen} onTab={editor.goTo} tabs={stepsOf(editor, checks)} />
          )}
        </>
      }
      footer={focus === 'room' && <Footer workspace={workspace} />}
    >
      <TabBoundary label={SCREEN_TITLES[screen]} resetKey={`${room.id} ${screen} ${focus}`}>
        <Body editor={editor} object={aboutObject ? objectOpen : focus === 'object'} />
      </TabBoundary>
    </PropsPanel>
  );
}

/** The steps of the room that the stage has, each with its share of the heat load. */
function stepsOf(editor: Editor, checks: readonly Remark[]) {
  const { room, stage } = editor;
  const balance = balanceOf(editor.project, room.id);
  return screensOf(stage)
    .filter(isChamberStep)
    .map((step) => {
      const kw = stepLoadKw(room, balance, step);
      return {
        id: step as ScreenId,
        title: SCREEN_TITLES[step],
        warn: countChecks(checks, { chamberId: room.id, screen: step }),
        ...(kw !== undefined && { note: `Теплоприток шага: ${numDisplay(kw, 1)} кВт` }),
      };
    });
}

function Body({ editor, object }: { editor: Editor; object: boolean }) {
  const { screen, room } = editor;
  const { Panel, Summary } = panelOf(screen)!;
  if (object) {
    return (
      <>
        {Summary && <Summary editor={editor} />}
        <PANELS.project.Panel editor={editor} />
      </>
    );
  }
  // Fields belong to their room: a new one gets new fields, not the text typed for the last.
  const panel = <Panel key={room.id} editor={editor} />;
  return isChamberStep(screen) ? <ChamberStepBody editor={editor}>{panel}</ChamberStepBody> : panel;
}

function Footer({ workspace: { editor, prefs, setPrefs } }: { workspace: Workspace }) {
  const { noCold } = objectTypeOf(objectTypeId(editor.project.meta));
  if (noCold || editor.room.input.existingRoom) return null;
  return (
    <BalanceDrawer
      editor={editor}
      open={prefs.balance === true}
      onOpen={(balance) => setPrefs({ balance })}
    />
  );
}
