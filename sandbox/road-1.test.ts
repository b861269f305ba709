import { testRoads } from './test-roads.ts'

await testRoads(1, 4)
