// What operations on bodies have made, for a model that is computed anew again and again, mostly from the same.
#pragma once

#include "Vy-Qoj/Entity.h"

#include <functional>
#include <string>
#include <unordered_map>

class VYxKnownResults
{
    using Results = std::unordered_map<std::string, VYxBODY>; // by a digest of their input

public:
    // While it lives, what was made of the same before is taken from there. What nobody has needed is forgotten then.
    class Use
    {
    public:
        explicit Use(VYxKnownResults& known);
        Use(const Use&) = delete;
        Use& operator=(const Use&) = delete;
        ~Use();

    private:
        friend class VYxKnownResults;

        VYxKnownResults& m_known;
        Results m_needed;
        Use* m_outer;
    };

    // The input is everything on which the result depends, but not its owner.
    static VYxBODY FindOrMake(const std::function<std::string()>& describeInput, uint64_t owner,
                              const std::function<VYxBODY()>& make);

private:
    Results m_results;
};
