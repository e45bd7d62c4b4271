import { useContext } from 'react';
import { ElevationsView } from '../../drawings/elevations/ElevationsView.tsx';
import type { EditorProps } from '../editor.ts';
import { PictureCorner } from '../pictureCorner.ts';

/** Facades and cuts; a click opens a room. */
export function Elevations({ editor }: EditorProps) {
  const { rooms, room, focus } = editor;
  return (
    <ElevationsView
      chambers={rooms}
      activeId={room.id}
      isInHand={focus === 'room'}
      corner={useContext(PictureCorner)}
      onPick={(id) => {
        if (id !== room.id || focus !== 'room') editor.selectRoom(id);
      }}
      onEmpty={() => editor.setFocus('object')}
    />
  );
}
