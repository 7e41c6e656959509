// Tolerances are told of nominal sizes, whatever others of their range the model is built with, as for milling.
#pragma once

#include <functional>

class KYxComponent;

// A base of followers that tell sizes.
class KYxSizeReader
{
public:
    // The model has its nominal sizes for a moment. Returns what notes them when that is over; empty: it tells none.
    virtual std::function<void()> ReadNominalSizes() = 0;
    virtual void LoseNominalSizes() = 0; // the model can't be built with them

protected:
    ~KYxSizeReader() = default;
};

namespace kyx {
void TellNominalSizes(const KYxComponent& component); // to the readers among its followers, which have followed it
}
