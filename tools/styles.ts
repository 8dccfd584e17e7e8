import { basename } from 'node:path'
import type { Plugin as PostcssPlugin } from 'postcss'
import type { Plugin } from 'vite'

/** Lengths in rpx, of which 750 span the phone's width: see `src/styles.css`. */
export function rpx(): PostcssPlugin {
  return {
    postcssPlugin: 'rpx',
    Declaration(declaration) {
      if (!declaration.value.includes('rpx')) return
      declaration.value = declaration.value.replace(
        /(-?[\d.]+)rpx/g,
        (_, length: string) => `${Number(length) / 100}rem`,
      )
    },
  }
}

/**
 * Hundredths of the height that the browser's own bars and the keyboard leave. Where browsers don't
 * know the unit, `src/platform/standIns.ts` tells them.
 */
export function dvh(): PostcssPlugin {
  return {
    postcssPlugin: 'dvh',
    Declaration(declaration) {
      // It is shown each declaration again that it has changed.
      if (!/\ddvh/.test(declaration.value) || declaration.value.includes('--dvh')) return
      declaration.value = declaration.value.replace(
        /([\d.]+)dvh/g,
        (_, share: string) => `calc(${share} * var(--dvh, 1dvh))`,
      )
    },
  }
}

/**
 * In flex boxes, Chromium 89 ignores "end", though it claims to know it. In grids both mean the same.
 */
export function flexEnd(): PostcssPlugin {
  return {
    postcssPlugin: 'flex-end',
    Declaration(declaration) {
      if (!/^(align|justify|place)-/.test(declaration.prop)) return
      const value = declaration.value.replace(/(?<!-)\bend\b/g, 'flex-end')
      if (value !== declaration.value) declaration.value = value
    },
  }
}

/** Brings along the styles of the Vant components that a module imports. */
export function vantStyles(): Plugin {
  return {
    name: 'vant-styles',
    transform(code, id) {
      if (id.includes('node_modules') || !code.includes('vant')) return
      const imported = [...code.matchAll(/import\s*\{([^}]+)\}\s*from\s*['"]vant['"]/g)]
        .flatMap(([, names = '']) => names.split(','))
        // Functions such as `showImagePreview` draw a component too.
        .map((name) => /^(?:show)?([A-Z]\w*)/.exec(name.trim())?.[1])
        .filter((name) => name !== undefined)
      const styles = imported.map((name) => `import 'vant/es/${kebab(name)}/style'`)
      return styles.length > 0 ? { code: `${code}\n${styles.join('\n')}`, map: null } : undefined
    },
  }
}

/**
 * Fonts written into style sheets become files, which load only when their letters show. The
 * foreign server that the icons' style sheet names besides would learn who uses the app.
 */
export function fontFiles(): Plugin {
  return {
    name: 'font-files',
    generateBundle(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== 'asset' || !file.fileName.endsWith('.css')) continue
        file.source = String(file.source)
          .replace(/,\s*url\((https?:)?\/\/[^)]*\)\s*format\([^)]*\)/g, '')
          .replace(/url\(data:font\/woff2[^,]*,([^)]+)\)/g, (_url, font: string) => {
            const source = Buffer.from(font, 'base64')
            const id = this.emitFile({ type: 'asset', name: 'font.woff2', source })
            return `url(${basename(this.getFileName(id))})`
          })
      }
    },
  }
}

/**
 * The import map names hundreds of files, and no module may load before it. Both follow the app's
 * name, so that this is painted first. The script is asked for ahead: it comes as early as without a
 * map.
 */
export function earlyFirstScreen(): Plugin {
  return {
    name: 'early-first-screen',
    enforce: 'post',
    generateBundle(_, bundle) {
      const page = bundle['index.html']
      if (page?.type !== 'asset') return
      const html = String(page.source)
      const [map = ''] = /<script type="importmap">.*?<\/script>/.exec(html) ?? []
      const [script = '', file] =
        /<script type="module"[^>]* src="([^"]+)"><\/script>/.exec(html) ?? []
      page.source = html
        .replace(map, '')
        .replace(script, '')
        .replace('</head>', `  <link rel="preload" as="script" crossorigin href="${file}">\n  $&`)
        .replace('</body>', `  ${map}\n    ${script}\n  $&`)
    },
  }
}

/**
 * Back ends may still name pictures by plain http, which web views refuse. Only for the package: Safari
 * would ask even a server on this machine by https.
 */
export function safePictures(): Plugin {
  const attrs = { 'http-equiv': 'Content-Security-Policy', content: 'upgrade-insecure-requests' }
  return { name: 'safe-pictures', transformIndexHtml: () => [{ tag: 'meta', attrs }] }
}

function kebab(name: string): string {
  return name.replace(/\B[A-Z]/g, (letter) => `-${letter}`).toLowerCase()
}
