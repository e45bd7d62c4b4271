import { estimateOf } from '../../../core/project/derived.ts';
import { restoreKpLine } from '../../../core/proposal/hiddenLines.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { useProposal } from '../proposalInHand.ts';

/** The lines taken out, for the engineer, with the way back. */
export function HiddenLines() {
  const { project, prices, kp, edit } = useProposal();
  const hidden = estimateOf(project, prices).bom.filter(({ key }) => kp.hidden?.includes(key));
  if (!edit || hidden.length === 0) return null;
  return (
    <div className="kpd-hint">
      Убраны из КП и из расчёта ({hidden.length}):
      <ul>
        {hidden.map(({ key, title, chamber }) => (
          <li key={key}>
            {title}
            {chamber && ` · ${chamber}`}{' '}
            <LinkButton onClick={() => edit.change((now) => restoreKpLine(now, key))}>вернуть</LinkButton>
          </li>
        ))}
      </ul>
    </div>
  );
}
