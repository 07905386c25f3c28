/** Makes one film, in a process of its own: it takes a core for some seconds, and whoever calls the server would wait. */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { text } from 'node:stream/consumers'
import type { Writable } from 'node:stream'
import { path as ffmpeg } from '@ffmpeg-installer/ffmpeg'
import { play, RATE, type Music } from './music'
import { FILM, frames, type Filmed } from './scene'

/** It comes as JSON. */
export interface Order extends Filmed {
  music: Music
  file: string
}

const { file, music, ...filmed } = JSON.parse(await text(process.stdin)) as Order
const { width, height, rate, seconds } = FILM

const pictures = `-f rawvideo -pix_fmt rgb24 -s ${width}x${height} -r ${rate} -i pipe:0`
const sound = `-f s16le -ar ${RATE} -ac 1 -i pipe:3`
const form = '-c:v libx264 -preset veryfast -crf 25 -pix_fmt yuv420p -c:a aac -b:a 96k -movflags +faststart -threads 2'
const maker = spawn(ffmpeg, [...`-v error -y ${pictures} ${sound} ${form} -t ${seconds} -f mp4`.split(' '), file], {
  stdio: ['pipe', 'ignore', 'inherit', 'pipe'],
})
const ended = once(maker, 'exit')
const [screen, speaker] = [maker.stdin!, maker.stdio[3] as Writable]
// What ends too early says why itself.
for (const pipe of [screen, speaker]) pipe.on('error', () => {})
speaker.end(play(music, seconds))
for await (const frame of frames(filmed)) if (!screen.write(frame)) await Promise.race([once(screen, 'drain'), ended])
screen.end()
process.exitCode = ((await ended) as [number | null])[0] ?? 1
