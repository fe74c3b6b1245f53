/** What both sign-in forms report to the panel around them. */
export interface SignInFormEvents {
  loginSuccess: []
  /** The credentials are right, but nobody is signed in before a new password is set. */
  requirePasswordChange: [tempToken: string]
  agreementChanged: [isAgreed: boolean]
  viewAgreenment: []
  viewPrivacy: []
}
