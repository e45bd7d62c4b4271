import { SheetText } from '../../drawings/sheet/SheetText.tsx';
import { TitleBlock } from '../../drawings/sheet/TitleBlock.tsx';
import type { FormId } from './gostPaper.ts';
import { GOST_FONT, GOST_INK, LOGO_BOXES, TITLE_FORMS, type TkpStamp } from './titleBlocks.ts';

const NAME_SIZE = 2.8;

export interface GostTitleBlockProps {
  form: FormId;
  stamp: TkpStamp;
  /** Logo of the company, as a data URL. */
  logo?: string | undefined;
  /** Upper left corner, in the millimetres of the sheet. */
  x: number;
  y: number;
}

/** A title block with the company's logo, or its name while it has none. */
export function GostTitleBlock({ form, stamp, logo, x, y }: GostTitleBlockProps) {
  const box = LOGO_BOXES[form];
  const { org } = stamp;
  return (
    <>
      <TitleBlock form={TITLE_FORMS[form]} stamp={stamp} x={x} y={y} />
      <g transform={`translate(${x} ${y})`} fontFamily={GOST_FONT} fontStyle="italic">
        {logo ? (
          <image href={logo} x={box.x} y={box.y} width={box.w} height={box.h}>
            <title>{org}</title>
          </image>
        ) : (
          <SheetText
            x={box.x + box.w / 2}
            y={box.y + box.h / 2 + 0.35 * NAME_SIZE}
            size={NAME_SIZE}
            anchor="middle"
            ink={GOST_INK}
            width={box.w}
          >
            {org}
          </SheetText>
        )}
      </g>
    </>
  );
}
