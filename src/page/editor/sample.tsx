// The editor over a made-up project, for looking at its screens without account and folder. Served only by
// `npm run dev`: http://127.0.0.1:5173/editor/sample.html?rooms=30 (1, 10, 30 or 60).
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { SAMPLE_SIZES, sampleRooms } from '../../../tools/sampleProjects.ts';
import { syncLinks } from '../../core/plan/links.ts';
import { newMeta } from '../../core/project/projectFile.ts';
import '../kit/base.css';
import { Overlays } from '../kit/Overlays.tsx';
import { useUiScale } from '../kit/uiScale.ts';
import { EditorHeader } from './EditorHeader.tsx';
import { EditorScreen } from './EditorScreen.tsx';
import { projectHistory } from './projectHistory.ts';

const size =
  SAMPLE_SIZES.find((one) => String(one) === new URL(location.href).searchParams.get('rooms')) ?? 1;
const chambers = syncLinks(sampleRooms(size));
const project = { meta: { ...newMeta(), name: 'Склад в Тихорецке' }, chambers, activeId: chambers[0]!.id };
const history = projectHistory(project);

function Sample() {
  const [notice, notify] = useState('');
  useUiScale();
  return (
    <>
      <EditorScreen
        history={history}
        notify={notify}
        header={({ project: { meta } }) => <EditorHeader projectName={meta.name} saved={notice} />}
      />
      <Overlays />
    </>
  );
}

createRoot(document.getElementById('root')!).render(<Sample />);
