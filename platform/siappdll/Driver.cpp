#include "siappdll/Driver.h"

static const SiDriver* s_driver = nullptr;

const SiDriver* SiDriver::Get()
{
    return s_driver;
}

void SiDriver::Set(const SiDriver* driver)
{
    s_driver = driver;
}
