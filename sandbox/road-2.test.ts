import { testRoads } from './test-roads.ts'

await testRoads(2, 4)
