import { testRoads } from './test-roads.ts'

await testRoads(3, 4)
