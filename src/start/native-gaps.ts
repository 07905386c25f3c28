// #ifdef APP-PLUS
/** Here it takes calls and answers none, as long as no host of mini programs is built in: without it, pages say that there is no way. */
Object.assign(uni, { navigateToMiniProgram: undefined })
// #endif
