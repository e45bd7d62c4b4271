// The editor over a made-up project, for looking at its screens without account and folder. Served only by
// `npm run dev`: http://127.0.0.1:5173/editor/sample.html?rooms=30 (1, 10, 30 or 60). With `&trouble` rooms have
// the longest names, warnings and values set by hand. `?object=canopy` is an object with a canopy, a frame against an
// old building and a common ceiling; `?object=Молочный` one of those with a proposal, by a word of its name;
// `?crowded=7` the seventh of those in which much stands close together.
import { createRoot } from 'react-dom/client';
import { BUILT_OBJECT, builtObjectRooms } from '../../../tools/objects/builtObject.ts';
import { crowdedObject } from '../../../tools/objects/crowdedObjects.ts';
import { objectsNamed } from '../../../tools/objects/namedObjects.ts';
import { SAMPLE_SIZES, sampleRooms } from '../../../tools/objects/sampleProjects.ts';
import { syncLinks } from '../../core/plan/links.ts';
import { newMeta } from '../../core/project/file/projectFile.ts';
import type { Chamber } from '../../core/records.ts';
import '../kit/base.css';
import { keepFieldsOpen, unmarkOnPictures } from '../kit/keys.ts';
import { say } from '../kit/notice.ts';
import { Overlays } from '../kit/Overlays.tsx';
import { useUiScale } from '../kit/uiScale.ts';
import { projectHistory } from '../project/projectHistory.ts';
import { EditorScreen } from './EditorScreen.tsx';

const query = new URL(location.href).searchParams;
const size = SAMPLE_SIZES.find((one) => String(one) === query.get('rooms')) ?? 1;
const wanted = query.get('object');
const isBuilt = wanted === 'canopy';
const [named] = wanted && !isBuilt ? objectsNamed(wanted) : [];
const rooms = isBuilt ? builtObjectRooms() : sampleRooms(size);
const chambers = syncLinks(query.has('trouble') ? rooms.map(inTrouble) : rooms);
const name = query.has('trouble')
  ? 'Распределительный центр «Северо-Кавказские продукты», 2-я очередь'
  : 'Склад';
const meta = { ...newMeta(), name };
const crowded = query.has('crowded') ? crowdedObject(Number(query.get('crowded'))) : undefined;
const project = crowded ??
  named?.[1] ?? { meta, chambers, activeId: chambers[0]!.id, ...(isBuilt && BUILT_OBJECT) };
const history = projectHistory(project);

function inTrouble(room: Chamber, i: number): Chamber {
  const { input } = room;
  input.door = { ...input.door, height: 7 };
  input.fans = { ...input.fans, manual: true };
  return { ...room, name: `Низкотемпературная камера долгосрочного хранения ${i + 1}`, named: true };
}

function Sample() {
  useUiScale();
  return (
    <>
      <EditorScreen history={history} notify={say} file={{ saved: '' }} />
      <Overlays />
    </>
  );
}

keepFieldsOpen();
unmarkOnPictures();
createRoot(document.getElementById('root')!).render(<Sample />);
