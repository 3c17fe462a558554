export { default as DEFAULT_AVATAR } from 'emoji:bust-in-silhouette'
