/*
 * Turns one node of the document into markup, chosen by `node.draw`. Figures go on to `Figure`,
 * and a sheet puts a figure and its tables into one block. Running text passes through
 * `typographyRu`, while numbers, the status of an appendix, the post and the signed names are
 * printed as they come.
 */
import { typographyRu } from '../../../core/text/typography.ts';
import { classes } from '../../kit/classes.ts';
import { Figure, type FigureProps } from './Figure.tsx';
import { TablePiece } from './TablePiece.tsx';
import styles from './tkp.module.css';
import type { TkpNode } from './tkpBlock.ts';

/**
 * `figure` is not taken over from `FigureProps`, since the node carries it. `fill` and `measuring`
 * matter only to the nodes that hold a figure.
 */
export interface FlowBlockProps extends Pick<FigureProps, 'fill' | 'measuring'> {
  node: TkpNode;
}

/** Everything but the tables of the document. */
export function FlowBlock({ node, ...figureProps }: FlowBlockProps) {
  // Each case returns, and there is no default: a new kind of node needs its own case.
  switch (node.draw) {
    case 'title':
      return <TitlePart {...node} />;
    case 'contents':
      return <h2 className={styles.centred}>Содержание</h2>;
    case 'section':
      return (
        <h2>
          {node.no} {typographyRu(node.title)}
        </h2>
      );
    case 'appendix':
      return (
        <h2 className={styles.centred}>
          Приложение {node.no}
          <small>({node.status})</small>
          {typographyRu(node.title)}
        </h2>
      );
    case 'subheading':
      return (
        <h3>
          {node.no} {typographyRu(node.title)}
        </h3>
      );
    case 'paragraph':
      return <p className={styles.paragraph}>{typographyRu(node.text)}</p>;
    case 'note':
      return <p className={styles.note}>{typographyRu(node.text)}</p>;
    case 'figure':
      return <Figure figure={node.figure} {...figureProps} />;
    // The sheet and the figure in it get the same `fill`, so both carry the `filling` class. The
    // tables are passed without a range of rows and so are drawn whole.
    case 'sheet':
      return (
        <div className={classes(styles.sheet, figureProps.fill !== undefined && styles.filling)}>
          <Figure figure={node.figure} {...figureProps} />
          {node.tables.map((table) => (
            <TablePiece key={table.key} table={table} />
          ))}
        </div>
      );
    case 'agreement':
      return <Agreement contractor={node.contractor} />;
    // A line serves as its own key, so the lines of one block must differ from each other.
    case 'requisites':
      return (
        <div className={styles.lines}>
          <b>Реквизиты</b>
          {node.lines.map((line) => (
            <p key={line}>{typographyRu(line)}</p>
          ))}
        </div>
      );
    case 'signature':
      return (
        <div className={styles.signature}>
          <span>{node.post}</span>
          <SignedName name={node.name} />
          <span className={styles.stampPlace}>М. П.</span>
        </div>
      );
  }
}

/**
 * Without a number the heading ends after its words. With "12" it ends in «№ 12», where a no-break
 * space keeps the sign and the number on one line. The lines are keyed by their text here too.
 */
function TitlePart({ company, number, object, lines, dates }: Extract<TkpNode, { draw: 'title' }>) {
  return (
    <header className={styles.title}>
      <p className={styles.company}>{typographyRu(company)}</p>
      <h1>Технико-коммерческое предложение{number && ` №\u00a0${number}`}</h1>
      <p className={styles.object}>{typographyRu(object)}</p>
      {lines.map((line) => (
        <p key={line} className={styles.lead}>
          {typographyRu(line)}
        </p>
      ))}
      <p>{typographyRu(dates)}</p>
    </header>
  );
}

/** The lines on which both sides sign the terms of reference. */
function Agreement({ contractor }: { contractor: string }) {
  // The customer's name is passed empty and leaves a blank after the slash; the contractor's is
  // printed.
  return (
    <div className={styles.agreement}>
      <span>Заказчик</span>
      <SignedName name="" />
      <span>Исполнитель</span>
      <SignedName name={contractor} />
      <span>Дата</span>
      <span>«____» ______________ 20___ г.</span>
    </div>
  );
}

function SignedName({ name }: { name: string }) {
  // The first element is empty and stands for the signature, the second holds the name. With no
  // text in the first, its width has to come from the stylesheet.
  return (
    <span className={styles.signed}>
      <i />/<i>{name}</i>
    </span>
  );
}
