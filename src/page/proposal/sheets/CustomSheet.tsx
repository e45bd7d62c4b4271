import type { KpCustomSection } from '../../../core/records.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { addSection, patchSection, removeSection } from '../editing.ts';
import { type KpEditHooks, useProposal } from '../proposalInHand.ts';
import { enterAdded, KpAddButton, KpArea, KpInput } from './fields.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpBlockTitle, KpLines, KpSheet, KpSheetTitle } from './sheetParts.tsx';
import { customSections, customTitle } from './sheetSet.ts';

/** Sections that the engineer has written himself. */
export function CustomSheet({ doc }: SheetProps) {
  const { kp, edit } = useProposal();
  const sections = customSections(kp, doc.kind);
  return (
    <KpSheet doc={doc} id="custom">
      <KpSheetTitle doc={doc} id="custom" sec="custom" title={edit ? undefined : customTitle(sections)} />
      {sections.map((section) =>
        edit ? (
          <EditedSection key={section.id} section={section} edit={edit} />
        ) : (
          <div key={section.id} className="kpd-block">
            {section.title.trim() && sections.length > 1 && (
              <KpBlockTitle>{typographyRu(section.title.trim())}</KpBlockTitle>
            )}
            {paragraphsOf(section.text).map((text, i) => (
              <KpLines key={i} className="kpd-para" text={text} />
            ))}
          </div>
        ),
      )}
    </KpSheet>
  );
}

function paragraphsOf(text: string): string[] {
  return text.trim().split(/\n{2,}/);
}

const VERSIONS: Record<KpCustomSection['version'], string> = {
  both: 'в обеих версиях',
  short: 'только в краткой',
  full: 'только в развёрнутой',
};

function EditedSection({ section, edit }: { section: KpCustomSection; edit: KpEditHooks }) {
  const { id, title, version, text } = section;
  const patch = (change: Partial<KpCustomSection>) => edit.change(patchSection(id, change));
  return (
    <div className="kpd-block">
      <div className="kpd-bar">
        <KpInput
          ref={enterAdded(id)}
          className="kpd-h3"
          label="Название раздела"
          placeholder="Название раздела"
          value={title}
          onChange={(value) => patch({ title: value })}
        />
        <select
          aria-label="В каких версиях"
          value={version}
          onChange={(event) => patch({ version: event.target.value as KpCustomSection['version'] })}
        >
          {Object.entries(VERSIONS).map(([value, name]) => (
            <option key={value} value={value}>
              {name}
            </option>
          ))}
        </select>
        <button type="button" className="kpd-x" onClick={() => edit.change(removeSection(id))}>
          удалить раздел
        </button>
      </div>
      <KpArea
        label="Текст раздела"
        placeholder="Текст раздела"
        rows={4}
        value={text}
        onChange={(value) => patch({ text: value })}
      />
    </div>
  );
}

/** The button for a new section, which stands after the price while editing. */
export function AddSectionBar({ doc }: Pick<SheetProps, 'doc'>) {
  const { edit } = useProposal();
  if (!edit) return null;
  return (
    <div className="kpd-addbar">
      <KpAddButton letter="s" add={(id) => addSection(doc.kind, id)}>
        + свой раздел
      </KpAddButton>
      Свой раздел печатается отдельным листом после стоимости, со своим номером.
    </div>
  );
}
