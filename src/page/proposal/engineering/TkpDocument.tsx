import { useMemo } from 'react';
import { classes } from '../../kit/classes.ts';
import '../fonts.css';
import { ConstructionDrawings } from '../sheets/ConstructionDrawings.tsx';
import { type TkpInput, tkpContext } from './context.ts';
import { FlowBlock } from './FlowBlock.tsx';
import { GostPage } from './GostPage.tsx';
import { APPENDIX_CAPACITIES, DOCUMENT_CAPACITIES } from './gostPaper.ts';
import { MeasuringCopy } from './MeasuringCopy.tsx';
import type { TkpPiece } from './paginateBlocks.ts';
import { TablePiece } from './TablePiece.tsx';
import styles from './tkp.module.css';
import type { TkpBlock } from './tkpBlock.ts';
import { tkpBlocks } from './tkpBlocks.ts';
import { tkpStamps, withPageNumbers } from './tkpStamp.ts';
import { useTkpPages } from './useTkpPages.ts';

export interface TkpDocumentProps extends TkpInput {
  /** The document is shown smaller, with a hint that nothing can be written here. */
  onScreen?: boolean;
}

const HINTS = {
  doc: 'Инженерное оформление — только просмотр: листы в рамке со штампом по ГОСТ 2.104, чертежи на A3. Тексты, условия и разделы правятся в обычном оформлении, здесь они те же.',
  appendix:
    'Приложения в инженерном формате — только просмотр. Отдельный комплект листов со своей нумерацией в штампе.',
};

/** The engineering proposal on framed sheets, or its technical part as appendices of the sales proposal. */
export function TkpDocument({ project, prices, brand, kind, mode, onScreen = false }: TkpDocumentProps) {
  const context = useMemo(
    () => tkpContext({ project, prices, brand, kind, mode }),
    [project, prices, brand, kind, mode],
  );
  const blocks = useMemo(() => tkpBlocks(context), [context]);
  const capacities = mode === 'doc' ? DOCUMENT_CAPACITIES : APPENDIX_CAPACITIES;
  const { pages, isSettled, copy } = useTkpPages(blocks, capacities);
  const byKey = useMemo(() => {
    const known = new Map(blocks.map((block) => [block.key, block]));
    const contents = known.get('toc');
    if (contents?.kind === 'table') known.set('toc', withPageNumbers(contents, blocks, pages));
    return known;
  }, [blocks, pages]);
  const stamps = tkpStamps(context, blocks, pages);
  return (
    <>
      {onScreen && <p className={styles.hint}>{HINTS[mode]}</p>}
      <div
        className={classes(
          'paper',
          styles.tkp,
          onScreen && styles.onScreen,
          mode === 'appendix' && styles.appendices,
        )}
        aria-busy={!isSettled}
      >
        {pages.map(({ size, pieces }, i) => (
          <div key={i} className={styles.place} data-size={size}>
            <GostPage
              size={size}
              form={mode === 'doc' && i === 0 ? '2' : '2a'}
              stamp={stamps[i]!}
              logo={brand.logo}
            >
              {pieces.map((piece) => (
                <Piece key={`${piece.key} ${piece.from}`} piece={piece} block={byKey.get(piece.key)} />
              ))}
            </GostPage>
          </div>
        ))}
      </div>
      {context.isFull && context.on('drawings') && (
        <ConstructionDrawings
          chambers={context.m.chambers}
          build={project.build}
          meta={project.meta}
          today={prices.now}
        />
      )}
      <MeasuringCopy blocks={blocks} copy={copy} />
    </>
  );
}

function Piece({ piece, block }: { piece: TkpPiece; block: TkpBlock | undefined }) {
  if (!block) return null; // the pages of the list before it
  const { from, to, cont, fill, h, scale = 1, squeeze = 1 } = piece;
  const size = scale * squeeze;
  const content =
    block.kind === 'table' ? (
      <TablePiece table={block} from={from} to={to} cont={cont} />
    ) : (
      <FlowBlock node={block.node} fill={fill} />
    );
  if (fill !== undefined) {
    return (
      <div className={styles.block} style={{ height: fill }}>
        {content}
      </div>
    );
  }
  if (size === 1) return <div className={styles.block}>{content}</div>;
  return (
    <div className={styles.smaller} style={{ height: h }}>
      <div className={styles.block} style={{ transform: `scale(${size})`, width: `${100 / size}%` }}>
        {content}
      </div>
    </div>
  );
}
