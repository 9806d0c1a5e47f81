#pragma once

#include "random.h"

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

std::string personName(Random& random);
std::string streetAddress(Random& random);
std::string areaName(Random& random);
