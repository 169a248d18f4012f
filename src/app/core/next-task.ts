/** Ends the current task, so that the browser can answer a tap before a long piece of work goes on. */
export const nextTask = (): Promise<void> => new Promise((resolve) => setTimeout(resolve));
