// In place of websiteConfig.js where the community always talks to the test back-end.

window.websiteConfig = {
  baseBackEndUrl: `${location.origin}/`,
  baseFrontEndUrl: `${location.origin}/hybrid/html/cmty/#/`,
  basePCFrontEndUrl: '',
  configPlatformToken: 'Bv3Kq9Zw1Xe7Rt5Yu2Io8Pa6Sd4Fg0Hj3Kl7Zx9Cv1Bn5Mq2We8Rt4Yu6Io0Pa+S',
  configAiAccess: 'stand-in',
}
