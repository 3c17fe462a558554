// In place of websiteConfig.js where the community always talks to production.

window.websiteConfig = {
  baseBackEndUrl: `${location.origin}/`,
  baseFrontEndUrl: `${location.origin}/hybrid/html/cmty/#/`,
  basePCFrontEndUrl: '',
  configPlatformToken: 'Qa7TfUe2WpKd9Lr4Xs1ZcVb8Nm3Hj6Gy0Ei5Rt+Oo/Pw7Uq2Ia9Sd4Fg1Kh8Jl3M',
  configAiAccess: 'stand-in',
}
