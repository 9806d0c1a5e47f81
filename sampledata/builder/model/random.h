/*
 * Draws repeatable random numbers from a single 64-bit state: the same seed, stream and order of
 * calls give the same sequence. The other draws all go through next(), so one call more or less
 * shifts those that follow.
 */
#pragma once

#include <cmath>
#include <cstdint>
#include <iterator>
#include <numbers>

// The same numbers on every machine, which the standard library's distributions don't promise.
class Random
{
public:
    Random(std::uint64_t seed, std::uint64_t stream)
        : state(seed * 0x9E3779B97F4A7C15ull ^ (stream + 1) * 0xD1342543DE82EF95ull)
    {
        next();
        next();
    }

    std::uint64_t next()
    {
        std::uint64_t value = (state += 0x9E3779B97F4A7C15ull);
        value = (value ^ (value >> 30)) * 0xBF58476D1CE4E5B9ull;
        value = (value ^ (value >> 27)) * 0x94D049BB133111EBull;
        return value ^ (value >> 31);
    }

    double unit() { return double(next() >> 11) * 0x1.0p-53; }
    double between(double low, double high) { return low + (high - low) * unit(); }
    // Gives 0 to count - 1, as unit() stays below 1. pick() relies on this and needs a list that
    // isn't empty.
    int below(int count) { return int(unit() * count); }
    bool chance(double probability) { return unit() < probability; }

    double normal()
    {
        if (spare) {
            spare = false;
            return second;
        }
        // 1 - unit() is never 0, so the logarithm stays finite. The sine is kept for the next
        // call, which then draws nothing.
        const double radius = std::sqrt(-2 * std::log(1 - unit()));
        const double angle = 2 * std::numbers::pi * unit();
        second = radius * std::sin(angle);
        spare = true;
        return radius * std::cos(angle);
    }

    template <typename List>
    const auto& pick(const List& list)
    {
        return list[std::size_t(below(int(std::size(list))))];
    }

private:
    std::uint64_t state;
    double second = 0;
    bool spare = false;
};
