// A hash of many values. Equal hashes are taken to mean equal values.
#pragma once

#include <cstdint>
#include <cstring>
#include <string>
#include <vector>

class Digest {
public:
    uint64_t Value() const { return value; }

    void AddBytes(const void* bytes, size_t count) {
        const char* next = static_cast<const char*>(bytes);
        while (count >= 8) {
            Mix(next, 8);
            next += 8;
            count -= 8;
        }
        if (count > 0) Mix(next, count);
    }
    // List elements and single values are added byte by byte, so don't pass types with padding.
    template <class T> void Add(const std::vector<T>& all) {
        Add(all.size());
        AddBytes(all.data(), all.size() * sizeof(T));
    }
    void Add(const std::string& text) {
        Add(text.size());
        AddBytes(text.data(), text.size());
    }
    template <class T>
        requires std::is_trivially_copyable_v<T>
    void Add(const T& part) {
        AddBytes(&part, sizeof part);
    }
    template <class A, class B, class... More> void Add(const A& a, const B& b, const More&... more) {
        Add(a);
        Add(b, more...);
    }

private:
    void Mix(const char* bytes, size_t count) {
        constexpr uint64_t multiplier = 0x9E3779B97F4A7C15; // 2^64 / the golden ratio: it mixes bits well
        uint64_t word = 0;
        std::memcpy(&word, bytes, count); // up to 8 bytes
        value = (value ^ word) * multiplier;
        value = (value ^ (value >> 32)) * multiplier; // without this, two changes could cancel each other out
    }
    uint64_t value = 0;
};
