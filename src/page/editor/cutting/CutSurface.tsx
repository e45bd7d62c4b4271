import type { PanelSurface } from '../../../core/construction/panels/panelCut.ts';
import { elevationHeight, PanelElevation } from '../../drawings/panels/PanelElevation.tsx';
import { useNear } from '../../kit/useNear.ts';
import { useContextMenu } from '../../project/contextMenu.ts';

interface CutSurfaceProps {
  surface: PanelSurface;
  roomId: string;
  active: boolean;
  onClick: () => void;
}

/** A surface of a room in the long list of all: drawn once it is near the window. */
export function CutSurface({ surface, roomId, active, onClick }: CutSurfaceProps) {
  const menuOf = useContextMenu();
  const { ref, near } = useNear<HTMLDivElement>(false);
  return (
    <div ref={ref} style={near ? {} : { aspectRatio: `340 / ${elevationHeight(surface) + 30}` }}>
      {near && (
        <PanelElevation
          surface={surface}
          active={active}
          onClick={onClick}
          onMenu={menuOf({ kind: 'surface', id: roomId, s: surface.id })}
        />
      )}
    </div>
  );
}
