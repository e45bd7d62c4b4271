// The one host function that the core uses; every machine it runs on has it.
declare function structuredClone<T>(value: T): T;
