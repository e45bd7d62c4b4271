import { HatchedRect } from '../../sheet/HatchedRect.tsx';
import { Leader } from '../../sheet/Leader.tsx';
import { INK, LINE_WEIGHTS, TEXT_SIZES } from '../../sheet/paper.ts';
import { SheetText } from '../../sheet/SheetText.tsx';
import { HANGER_INK } from '../colours.ts';
import type { CanopyView } from './canopyView.ts';

/** Node 3, a sketch without a scale: how a ceiling hangs on a truss. */
export function HangerNode({ view: { canopy, hangers } }: { view: CanopyView }) {
  const { main } = LINE_WEIGHTS;
  const { truss, ceilMm } = canopy.design;
  const beams = [...new Set(hangers.map(({ beam }) => beam))];
  const leader = { tx: 108 };
  return (
    <>
      <SheetText x={80} y={162} size={TEXT_SIZES.m} anchor="middle">
        Узел 3. Подвес потолка (схема)
      </SheetText>
      <g stroke={INK} strokeWidth={main}>
        <HatchedRect x={65} y={168} width={12} height={12} material="h-steel" weight={main} />
        <rect x={67} y={170} width={8} height={8} fill="#fff" strokeWidth={LINE_WEIGHTS.thin} />
        {[66.6, 73.2].map((x) => (
          <rect key={x} x={x} y={180} width={2.2} height={30} fill="#fff" stroke={HANGER_INK} />
        ))}
        <HatchedRect x={61} y={210} width={20} height={4} material="h-steel" weight={main} />
        <HatchedRect
          x={40}
          y={214}
          width={62}
          height={Math.max(3, ceilMm / 25)}
          material="h-panel"
          weight={main}
        />
      </g>
      {[183, 207].flatMap((y) =>
        [67.7, 74.3].map((x) => <circle key={`${x} ${y}`} cx={x} cy={y} r={0.7} fill={INK} />),
      )}
      <Leader x={76} y={172} {...leader} ty={176} lines={[`нижний пояс фермы ${truss.bot.name}`]} />
      <Leader x={74.3} y={190} {...leader} ty={188} lines={['2∟63×5 — подвес, болты М16']} />
      <Leader
        x={79}
        y={212}
        {...leader}
        ty={203}
        lines={[`балка ${beams.join(' или ')}${beams.length > 1 ? ', по плану' : ''}`]}
      />
      <Leader x={95} y={215.5} {...leader} ty={213} lines={[`потолочная панель ${ceilMm} мм`]} />
    </>
  );
}
