import type { CanvasData } from '@/kernel_module/utils/share/posterTypes'
import type { DrawnPoster } from '../../poster/drawnPoster'

/** Draws a poster from the data of the gateway and the pop-up. */
export type DrawTemplate = (record: CanvasData) => Promise<DrawnPoster>
