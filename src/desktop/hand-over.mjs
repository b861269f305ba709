// Plain JavaScript: `npm start` uses it before anything is built.
import { connect } from 'node:net'

/**
 * Gives the arguments of this start to the one that listens there.
 * @param {string} address
 * @param {string[]} args
 * @returns {Promise<boolean>} whether somebody took them
 */
export function handOver(address, args) {
  return new Promise(resolve => {
    const socket = connect(address)
    socket.on('error', () => resolve(false))
    socket.on('close', hadError => resolve(!hadError))
    socket.end(JSON.stringify(args))
    socket.resume()
  })
}
