// Texts about Russian norms and prices, which are shown in Russian whatever the language.

export const onlyRussian = {
  'cost.gasTightInstall': 'Монтаж панелей камер под РГС (газоплотный)',
  'cost.gasTightInstallUnit': '+% к ставке монтажа',
};
