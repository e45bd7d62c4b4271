// Sign-in, the account and what the program may send.

export const account = {
  'signin.title': 'Вход в Kelvora',
  'signin.titleReg': 'Регистрация в Kelvora',
  'signin.titleReset': 'Восстановление пароля',
  'signin.lead': 'Проекты откроются после входа. Нет аккаунта — зарегистрируйтесь, это бесплатно.',

  'account.login': 'Войти',
  'account.register': 'Регистрация',
  'account.registerGo': 'Зарегистрироваться',
  'account.email': 'Почта',
  'account.emailWrong': 'Введите адрес почты.',
  'account.password': 'Пароль (не короче 8 знаков)',
  'account.passwordShort': 'Пароль',
  'account.passwordWrong': 'В пароле не меньше 8 знаков.',
  'account.showPassword': 'Показать пароль',
  'account.hidePassword': 'Скрыть пароль',
  'account.newPassword': 'Новый пароль',
  'account.code': 'Код из письма',
  'account.codeWrong': 'Введите код из письма.',
  'account.codeSent': 'Код отправлен на почту, действует 30 минут.',
  'account.forgot': 'Забыли пароль?',
  'account.sendCode': 'Прислать код',
  'account.setPassword': 'Сменить пароль и войти',
  'account.agree': 'Согласен на обработку email (хранится в России)',
  'account.agreeHere': 'Согласен на обработку email (хранится на этом компьютере)',
  'account.needAgree': 'Чтобы зарегистрироваться, отметьте согласие на обработку email.',
  'account.signOut': 'Выйти',
  'account.delete': 'Удалить аккаунт',
  'account.deleteGo': 'Удалить навсегда',
  'account.server': 'Сервер',
  'account.save': 'Сохранить',

  'account.stats': 'Статистика',
  'account.statsAgree': 'Отправлять обезличенную статистику',
  'account.statsWhat':
    'Только счётчики: сколько проектов и КП, какие этапы открывают и на каком заканчивают работу. Без email, названий, заказчиков, городов и содержимого проектов.',
  'account.consentAsk':
    'Помогите улучшить Кельвора: отправлять обезличенную статистику — сколько проектов и КП, на каком этапе заканчивают работу? Без названий, заказчиков и содержимого проектов.',
  'account.consentYes': 'Да, отправлять',
  'account.consentNo': 'Нет',
};
