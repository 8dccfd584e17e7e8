/*
 * Serves what surrounds the shop's work: the agreement to read, the details of an applet, and
 * advert pictures drawn as SVG on request. `publishAgreement` stores a link per world, and the
 * agreement call reads it back, so each world has its own. The adverts are a fixed table whose
 * keys become the paths of `openCalls`.
 */
import { ok, type Area } from './server'
import type { World } from './world'

/** The address of the agreement in force, without "https://". At first there is none. */
const agreements = new WeakMap<World, string>()

/** From now on every operator is asked to read this agreement. */
export const publishAgreement = (world: World, link: string) => void agreements.set(world, link)

/**
 * `height` is in units of a picture 750 wide. It has to leave room for the texts, which are
 * neither wrapped nor shrunk.
 */
interface Advert {
  colours: [from: string, to: string]
  title: string
  texts: string[]
  height: number
}

/**
 * Each key is the path that the picture is asked for by, so renaming one moves the picture.
 */
const adverts: Record<string, Advert> = {
  'adverts/members.svg': {
    colours: ['#ff8a5c', '#e8466f'],
    title: '会员日，让老顾客常回来',
    texts: ['充值、积分、优惠券，一个小程序全搞定'],
    height: 220,
  },
  'adverts/ai.svg': {
    colours: ['#5b8def', '#8d4ef5'],
    title: 'AI管家，生意好帮手',
    texts: ['拍照建档、拍照收货、语音开单'],
    height: 220,
  },
  'adverts/memberTraffic.svg': {
    colours: ['#ffb45c', '#ef5b5b'],
    title: '开店首月新增会员2000+',
    texts: [
      '1. 收银台摆上会员码，扫码即注册',
      '2. 新会员首单立减，当场见效',
      '3. 会员日推送，带来第二次到店',
    ],
    height: 1300,
  },
  'adverts/mallTraffic.svg': {
    colours: ['#45b8ac', '#2f6fd0'],
    title: '把门店开进顾客手机里',
    texts: [
      '1. 商品一键上架到小程序商城',
      '2. 顾客在线下单，到店自提或配送',
      '3. 老会员自动成为商城第一批顾客',
    ],
    height: 1300,
  },
  'upload/common/e_poster_bg.jpg': {
    colours: ['#3f7df0', '#6ec3f4'],
    title: '生意周转，快人一步',
    texts: ['凭经营数据申请，线上审核'],
    height: 1150,
  },
}

/** A picture as wide as the phone. */
function draw({ colours: [from, to], title, texts, height }: Advert): Response {
  // Baselines lie 64 apart below the title: 150, 214 and 278 for three texts. Texts and title
  // enter the markup as they stand, so they must be valid XML text; a bare ampersand would spoil
  // the picture.
  const lines = texts.map((text, index) => `<text x="48" y="${150 + index * 64}">${text}</text>`)
  // With only a `viewBox` and no fixed size, the drawing scales to its place. The circles are
  // centred on the bottom edge, so just their upper halves show.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 750 ${height}" font-family="sans-serif" font-size="28" fill="#fff">
    <linearGradient id="sky" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
    <rect width="750" height="${height}" fill="url(#sky)"/>
    <circle cx="680" cy="${height}" r="190" fill="#fff" opacity=".16"/><circle cx="560" cy="${height}" r="110" fill="#fff" opacity=".16"/>
    <text x="48" y="92" font-size="44" font-weight="bold">${title}</text>${lines.join('')}</svg>`
  // The type has to be given, because one of the paths ends in `.jpg` though its content is SVG
  // too.
  return new Response(svg, { headers: { 'content-type': 'image/svg+xml' } })
}

export const home: Area = {
  calls: {
    'platform/api/Agreement/AddAgreementLog': ({ world }) => {
      // A world without a published agreement gives an empty link, which turns `Status` false.
      // `IsRead` stays false even after reading, as nothing is recorded here.
      const Link = agreements.get(world) ?? ''
      return ok({ IsRead: false, Status: Link !== '', Link })
    },

    'api/v1/FqActivity/GetInfoForApplet': () =>
      ok({ AppId: 'wx0000000000000000', AppPage: 'pages/apply/apply' }),
  },
  openCalls: Object.fromEntries(
    Object.entries(adverts).map(([path, advert]) => [path, () => draw(advert)]),
  ),
}
