/** Of a chart's parts, in their order. */
export const CHART_COLOURS = ['#2B7DFD', '#FC7C44', '#FCB601', '#33D888', '#2fc25b', '#facc14']

/** The colours begin again after the last. */
export const chartColour = (at: number) => CHART_COLOURS[at % CHART_COLOURS.length]
