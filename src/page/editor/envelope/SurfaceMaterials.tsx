/*
 * Explains the materials of a surface: conductivity, thermal resistance and source of the base,
 * and the data of the insulation. `baseAndInsulation` picks the two layers, and each is looked up
 * by material name in its table. The usual thicknesses of the base are offered as chips that write
 * through `setWallBaseMm`.
 */
import { modernByName } from '../../../core/data/insulation.ts';
import { wallBaseByName } from '../../../core/data/wallBases.ts';
import { setWallBaseMm } from '../../../core/project/edits/surfaceSetters.ts';
import type { Layer } from '../../../core/records.ts';
import { decimalText, rounded } from '../../../core/text/numbers.ts';
import { upperFirst } from '../../../core/text/words.ts';
import { Note } from '../../kit/Note.tsx';
import { Chip } from '../Chip.tsx';
import styles from './Surfaces.module.css';
import { baseAndInsulation, isNeighbourWall } from './surfaceBeyond.ts';
import type { SurfaceProps } from './surfaceProps.ts';

/** What the surface is built of, with sources and usual thicknesses. */
export function SurfaceMaterials({ editor, surface, index }: SurfaceProps) {
  // A neighbour's wall keeps its notes but loses the thickness chips, so its base thickness cannot
  // be changed from here.
  const ofNeighbour = isNeighbourWall(editor, surface);
  const { base, ins } = baseAndInsulation(surface, ofNeighbour);
  // No base, or a base that is not in the table, gives an empty list. Chips need at least two
  // thicknesses, since a single one leaves nothing to choose.
  const thicknesses = wallBaseByName.get(base?.material ?? '')?.thicknesses ?? [];
  return (
    <>
      {base && wallBaseByName.has(base.material) && <Note>{baseText(base)}</Note>}
      {thicknesses.length > 1 && !ofNeighbour && (
        <div className={styles.sizes}>
          Толщина:
          {thicknesses.map((mm) => (
            <Chip
              key={mm}
              on={mm === base?.thicknessMm}
              onClick={() => editor.editRoom((room) => setWallBaseMm(room, index, mm))}
            >
              {mm}
            </Chip>
          ))}
        </div>
      )}
      {ins && <Note>{insulationText(ins)}</Note>}
    </>
  );
}

function baseText({ material, thicknessMm, lambda }: Layer): string {
  // The non-null assertion relies on the caller, which renders this text only after
  // `wallBaseByName.has` has confirmed the material.
  const { lambdaA, source, note } = wallBaseByName.get(material)!;
  const dry = lambdaA === undefined ? '' : ` (сухая зона А — ${decimalText(lambdaA)})`;
  // Resistance is thickness in metres divided by λ: 200 mm at λ 2 gives 0.2 / 2 = 0.1 m²·K/W. The
  // layer's own λ is used, while the dry-zone figure from the table is only quoted.
  const resistance = rounded(thicknessMm / 1000 / lambda, 2);
  return (
    `${material} ${decimalText(thicknessMm)} мм: λ ${decimalText(lambda)} Вт/(м·К)${dry}, R = ${resistance} м²·К/Вт. ` +
    `Источник: ${source}.${note ? ` ${note}` : ''}`
  );
}

function insulationText({ material, lambda }: Layer): string {
  const modern = modernByName.get(material);
  // A material absent from the modern table is described by the λ of the layer itself. For one
  // that is found, both the declared and the design λ come from the table, not from the layer.
  if (!modern) return `${material}: λ ${decimalText(lambda)} Вт/(м·К) — значение из базы TBAL 2.05.`;
  const { lambdaDeclared, where, note, thicknesses } = modern;
  return (
    `${material}: λ заявленная ${decimalText(lambdaDeclared)}, в расчёте ${decimalText(modern.lambda)} Вт/(м·К) ` +
    `(старение, условия эксплуатации Б). ${upperFirst(where)}. ${note} Типовые толщины: ${thicknesses.join(', ')} мм.`
  );
}
