/** The stand-in's private key: its public half is the app's default setting. Real back-ends have their own. */
export const privateKey = `-----BEGIN PRIVATE KEY-----
MIICdgIBADANBgkqhkiG9w0BAQEFAASCAmAwggJcAgEAAoGBANu7u91kpa3UhnI8
r8dxqXic8zt0cdJnTRfYtlXWhMxWF+aauIxeCwSr113kqpp15jk4qU6de8DyrkJC
jjUdrawO+lbUslRRKMeTHUI5hUAT0rSR0p7wu/3q0pHb5CqYvwNAjTXOj+egffNB
GmbOJwGixzrQF6ArSGy0i31ll3XNAgMBAAECgYBvmTB35/cxix/hgyrvi6274VKz
npd0ehywgNNSU0pNEWjAKVKTj+veqnwOZuWy3zBXXYy3rco9m8OfSXg6R+F88XQU
UJ4VEbL99Htyoialc6erss5XGBG5chI+qrx9tKi0f7pziTj2q9zK+ZW7DjH8qZoH
0pdEAEg/PsJBQtkHYQJBAPRmHT2UF9rvID5Ws90qYDekCor/g5eAZikZLClCXyBP
IxsxCDRE/2vg57954VAWljW1980gAZJmDDyTu0glmRkCQQDmKeONPVdzpfClsuWJ
DcYRwA4Twsd/GQRhZRi3mWpuFtlpsEtS5kTmj2EHcKGkgwq+ZWJi/5FPdHdZiaq9
pjTVAkBbM1/mAsWEJYfau3ATMCUHnmdwxzjL6FY3L/WSz/m/jMiE9R8iojzOfPb+
NPUndcZH9Mer/C2Z/ArE8DwLCDzBAkEAn27CznKAYn6+/Li4YUCmRGNqHOwerv7Q
VvrlrUBbRhkTzy8sbidN8Pu+tZ2iisevKIYoKfVoXcaKaf5/xFEeZQJAQBiwjmkp
AyQYlPE5Hkxe+ft3wjFsOtiDqBQX0RdG8lh3SCKThMpvU0+AdhzJ11YihtEUjy4/
dApOnMyBDBWmHQ==
-----END PRIVATE KEY-----
`

/** Shared with the community web app, which names it in its site configuration. */
export const communityKey = '6b1f0c7de2a94835b7c4d91e5f3a8026c0d4e7b915a36f8287de41cb90fa5362'
