import { describe, expect, it } from 'vitest';
import { newProject } from '../project/file/projectFile.ts';
import {
  bankLine,
  type CompanyBrand,
  contactsLine,
  engineerContacts,
  initials,
  kpCompanyName,
  kpContactsLine,
  kpRequisitesText,
  requisitesText,
  sentenceCase,
  signatory,
  withEngineer,
  withRequisites,
} from './company.ts';

const FIRM: CompanyBrand = {
  name: ' Север ',
  legal: 'ООО «Север»',
  inn: '7701234567',
  ogrn: '1027700000000',
  address: 'Тверь, Складская ул., 1',
  phone: '+7 4822 00-00-00',
  email: 'info@sever.example',
  site: '  ',
};

describe('the company in a proposal', () => {
  it('writes contacts and requisites from what is filled in', () => {
    expect(contactsLine(FIRM)).toBe('Север · +7 4822 00-00-00 · info@sever.example');
    expect(requisitesText(FIRM)).toBe(
      [
        'ООО «Север»',
        'ИНН 7701234567, ОГРН 1027700000000',
        'Тверь, Складская ул., 1',
        '+7 4822 00-00-00, info@sever.example',
      ].join('\n'),
    );
  });

  it('prints account and code of a bank that has no line yet', () => {
    const bank = { account: '40702810900000012345', bik: '044525225' };
    expect(requisitesText({ name: 'Север', ...bank })).toBe('Север\nр/с 40702810900000012345, БИК 044525225');
    expect(requisitesText({ name: 'Север', ...bank, bank: 'р/с 1' })).toBe('Север\nр/с 1');
  });

  it.each([
    { own: '', named: 'Анна Смирнова', reached: ['+7 900', 'anna@sever.example'] },
    { own: 'Борис Волков', named: 'Борис Волков', reached: [] },
  ])('names one engineer: that of the project, else who works here ("$own")', ({ own, named, reached }) => {
    const person = { name: 'Анна Смирнова ', phone: '+7 900', email: 'anna@sever.example' };
    const project = newProject();
    const { meta } = withEngineer({ ...project, meta: { ...project.meta, engineer: own } }, { person });
    expect(meta.engineer).toBe(named);
    expect(engineerContacts(meta, { person }, 'Север · +7 4822')).toEqual(reached);
    expect(engineerContacts(meta, { person }, 'Север · +7 900')).toEqual(reached.slice(1));
  });

  it('has no requisites with a name alone, but without a name it has', () => {
    expect(requisitesText({ name: 'Север', legal: 'ООО «Север»' })).toBe('');
    expect(requisitesText({ address: 'Тверь' })).toBe('Тверь');
  });

  it('prefers what the proposal itself says', () => {
    const own = { contacts: ' Юг | +7 861 000 ', requisites: 'ИНН 1' };
    expect(kpContactsLine(own, FIRM)).toBe('Юг | +7 861 000');
    expect(kpRequisitesText(own, FIRM)).toBe('ИНН 1');
    expect(kpCompanyName(own, FIRM)).toBe('Север');
    expect(kpCompanyName(own, {})).toBe('Юг');
    expect(kpRequisitesText({ requisites: ' ' }, { address: 'Тверь' })).toBe('Тверь');
  });

  it.each([
    ['Иванов Иван Петрович', 'Иванов И. П.'],
    ['Иванов  иван', 'Иванов И.'],
    ['Иванов И. П.', 'Иванов И. П.'],
    ['Ким Ир Сен оглы', 'Ким И. С.'],
    ['Иванов', 'Иванов'],
    ['О Генри Уильям', 'О Генри Уильям'],
  ])('initials of %s', (name, short) => {
    expect(initials(name)).toBe(short);
  });

  it('signs with the post of the director', () => {
    expect(signatory({ director: 'Иванов Иван Петрович' })).toEqual({
      post: 'Руководитель',
      name: 'Иванов И. П.',
    });
    expect(sentenceCase('ГЕНЕРАЛЬНЫЙ ДИРЕКТОР')).toBe('Генеральный директор');
    expect(sentenceCase('Директор ООО')).toBe('Директор ООО');
  });
});

describe('what a register finds', () => {
  const own = { name: 'Север', inn: '7707083893', kpp: '770701001', address: 'Москва', phone: '8 800' };

  it('takes over the requisites, and no code that the firm found does not have', () => {
    const found = {
      inn: '500100732259',
      legal: 'ИП Иванов Иван Петрович',
      name: 'ИП Иванов',
      director: 'Иванов Иван Петрович',
      directorPost: 'ГЕНЕРАЛЬНЫЙ ДИРЕКТОР',
      status: 'LIQUIDATING',
    };
    const { status: _, name, ...requisites } = found;
    const { kpp: _k, ...kept } = own;
    expect(withRequisites(own, found)).toEqual({
      ...kept,
      ...requisites,
      directorPost: 'Генеральный директор',
    });
    expect(withRequisites({}, found).name).toBe(name);
    expect(withRequisites(own, { kpp: '1' })).toEqual({ ...own, kpp: '1' });
  });

  it('writes the bank in one line', () => {
    const bank = { bank: 'АО «Банк»', bic: '044525000' };
    expect(bankLine('40702 810 9', bank)).toBe('р/с 407028109, в АО «Банк», БИК 044525000');
    expect(bankLine('', { ...bank, corr: '301' })).toBe('в АО «Банк», БИК 044525000, к/с 301');
  });
});
