/** Stands for the client's way to call by `fetch`, which browsers never take: it is an eighth of the client. */
export const getFetch = () => null
export default null
