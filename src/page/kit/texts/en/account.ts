/*
 * Gives the English wording for signing in, registering, resetting a password, deleting the
 * account and agreeing to statistics. It is one flat object from text key to plain string, and its
 * type is derived from the Russian table of the same name. That table is imported as a type only,
 * so nothing of it is loaded at run time.
 */
import type { account as russian } from '../ru/account.ts';
import type { Translated } from '../text.ts';

/**
 * No text here has a placeholder, so each can be shown as it stands. The eight-character minimum
 * is told twice, in 'account.password' and 'account.passwordWrong', and 'account.codeSent'
 * promises 30 minutes: the texts enforce nothing and must follow the code that does. The consent
 * texts say what is stored where and what is sent.
 */
export const account: Translated<typeof russian> = {
  'signin.title': 'Sign in to Kelvora',
  'signin.titleReg': 'Create a Kelvora account',
  'signin.titleReset': 'Reset password',
  'signin.lead': 'Your projects open after you sign in. No account yet? Register, it is free.',

  'account.login': 'Sign in',
  'account.register': 'Register',
  'account.registerGo': 'Create account',
  'account.email': 'Email',
  'account.emailWrong': 'Enter an email address.',
  'account.password': 'Password (at least 8 characters)',
  'account.passwordShort': 'Password',
  'account.passwordWrong': 'A password has at least 8 characters.',
  'account.showPassword': 'Show password',
  'account.hidePassword': 'Hide password',
  'account.newPassword': 'New password',
  'account.code': 'Code from the email',
  'account.codeWrong': 'Enter the code from the email.',
  'account.codeSent': 'The code is in your mail and works for 30 minutes.',
  'account.forgot': 'Forgot your password?',
  'account.sendCode': 'Send a code',
  'account.setPassword': 'Change password and sign in',
  'account.agree': 'I agree to the processing of my email (stored in Russia)',
  'account.agreeHere': 'I agree to the processing of my email (stored on this computer)',
  'account.needAgree': 'To register, tick the consent to the processing of your email.',
  'account.signOut': 'Sign out',
  'account.delete': 'Delete account',
  'account.deleteGo': 'Delete for good',
  'account.server': 'Server',
  'account.save': 'Save',

  'account.stats': 'Statistics',
  'account.statsAgree': 'Send anonymous statistics',
  'account.statsWhat':
    'Counters only: how many projects and proposals, which stages are opened and where work ends. No email, names, customers, cities or project content.',
  'account.consentAsk':
    'Help to improve Kelvora: may it send anonymous statistics — how many projects and proposals, and at which stage work ends? No names, customers or project content.',
  'account.consentYes': 'Yes, send',
  'account.consentNo': 'No',
};
