import type { CanvasData } from '@/kernel_module/utils/share/posterTypes'
import type { DrawnPoster } from '../../poster/drawnPoster'

/** Draws a poster from what the gateway and the pop-up say of it. */
export type DrawTemplate = (record: CanvasData) => Promise<DrawnPoster>
