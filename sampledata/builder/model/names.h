#pragma once

#include "model/random.h"

#include <span>
#include <string>

struct Place
{
    const char* city;
    const char* district;
    const char* state;
    const char* stateCode;
    const char* region;
    int regionCode;
    int pin;
    const char* dialling;
};

std::span<const Place> places();

// Invented family names of companies: every number below familyCount() has its own.
int familyCount();
std::string familyName(int number);

// People sit on several boards: every number below personCount() is somebody else.
int personCount();
std::string personName(int number);
inline std::string personName(Random& random)
{
    return personName(random.below(personCount()));
}

std::span<const char* const> auditors();
std::span<const char* const> registrars();
std::span<const char* const> bankers();
std::span<const char* const> countries();
std::string streetAddress(Random& random);
std::string areaName(Random& random);
