#pragma once

// Whole-number parameters of a record, by identifier: a table of them reads, writes and lists the values.

#include <cstddef>
#include <cstdint>
#include <string>

#include "processing/algorithms/AlgorithmIds.h"
#include "processing/algorithms/ParameterText.h"

template <class Record>
struct IntParameter {
    ParameterId::Enum id;
    int Record::*value;
};

// False for a parameter that the table does not have.
template <class Record, std::size_t N>
bool SetIntParameter(const IntParameter<Record> (&table)[N], Record& record, int id,
                     const std::string& text) {
    for (const IntParameter<Record>& entry : table) {
        if (entry.id != id) continue;
        record.*entry.value = ParseIntValue(text);
        return true;
    }
    return false;
}

template <class Record, std::size_t N>
bool GetIntParameter(const IntParameter<Record> (&table)[N], const Record& record, int id,
                     std::string& text) {
    for (const IntParameter<Record>& entry : table) {
        if (entry.id != id) continue;
        text = FormatIntValue(record.*entry.value);
        return true;
    }
    return false;
}

// Tuning values have 16 bits, which bounds the kernels and pyramids that a settings file can ask for.
template <class Record, std::size_t N>
void KeepIn16Bits(const IntParameter<Record> (&table)[N], Record& record) {
    for (const IntParameter<Record>& entry : table) {
        const bool isSigned = entry.id == ParameterId::S100 || entry.id == ParameterId::S200;
        int& value = record.*entry.value;
        value = isSigned ? int{static_cast<std::int16_t>(value)} : int{static_cast<std::uint16_t>(value)};
    }
}

// "NAME=value", the form in which summaries show a parameter.
inline std::string FormatPair(int id, const std::string& text) {
    return ParameterIdToName(id, {}) + "=" + text;
}
inline std::string FormatPair(int id, int value) { return FormatPair(id, FormatIntValue(value)); }
