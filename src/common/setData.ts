type Branch = Record<string, unknown>

/**
 * Sets fields by path, such as "order.lines[0].Qty". Records and lists that are missing on the
 * way are made: a list where the next step is a number.
 */
export function setData(target: object, values: Record<string, unknown>) {
  for (const [path, value] of Object.entries(values)) {
    const steps = path.split(/[.[\]]+/).filter(Boolean)
    const last = steps.pop()
    if (last === undefined) continue
    let branch = target as Branch
    for (const [index, step] of steps.entries()) {
      branch[step] ??= /^\d+$/.test(steps[index + 1] ?? last) ? [] : {}
      branch = branch[step] as Branch
    }
    branch[last] = value
  }
}
