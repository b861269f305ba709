import { testRoads } from './test-roads.ts'

await testRoads(4, 4)
