export const CHART_COLOURS = ['#2B7DFD', '#FC7C44', '#FCB601', '#33D888', '#2fc25b', '#facc14']

/** Starts over after the last colour. */
export const chartColour = (at: number) => CHART_COLOURS[at % CHART_COLOURS.length]
