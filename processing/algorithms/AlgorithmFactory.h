#pragma once

// Creates every algorithm by its identifier. AlgorithmFactory.cpp holds one table with a row for each
// algorithm, or for a run of identifiers that differ only in their LUT-job index:
//
//     {AlgorithmId::GAUSSIAN_100, Create<Algorithm_Gaussian, 100>},
//     {AlgorithmId::PANOV4LINEAR, AlgorithmId::PANOV4HIGH, CreateJobAt12Bits<Algorithm_PANOFilter>},
//
// Create<Class, arguments...> calls Class(tools, arguments...); CreateJob<Class, arguments...> calls
// Class(tools, LUT-job index, arguments...); CreateJobAt12Bits wraps that in an adapter.

#include <memory>

#include "processing/algorithms/Algorithm.h"

// Null for an identifier that does not exist. Without tools the algorithm uses the kernels that the process
// uses. For a LUT job the outside engines are asked first.
std::unique_ptr<AlgorithmSingleInputEx> CreateAlgorithm(int algorithmId, const BufferTools* tools = nullptr);
