// What the component tests and the check of the compiler share.

/**
 * Tells whether a module of the app may hold a component or a hook.
 * @param {string} file
 * @param {string} code
 */
export function holdsReactCode(file, code) {
  return !/\.test\.tsx?$/.test(file) && (file.endsWith('.tsx') || /\b(function|const) use[A-Z]/.test(code));
}

/**
 * Babel's options for one TypeScript file, with nothing but these plugins.
 * @param {string} filename
 * @param {import('@babel/core').PluginItem[]} plugins
 * @returns {import('@babel/core').TransformOptions}
 */
export function typeScriptOptions(filename, plugins) {
  const isTSX = filename.endsWith('x');
  return {
    filename,
    babelrc: false,
    configFile: false,
    presets: [['@babel/preset-typescript', { allExtensions: true, isTSX }]],
    plugins: [...plugins, ...(isTSX ? ['@babel/plugin-syntax-jsx'] : [])],
  };
}
