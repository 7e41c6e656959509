// The shape in which a sketch was drawn. Whatever values it gets, what no dimension holds comes as near to that shape
// as it can: so the same values give the same sketch, from wherever they come and whatever was drawn in between.
#pragma once

#include "WyKernel/Object.h"
#include "ky/Sketch/SketchSystem.h"

// Belongs to a sketch whose values have led it elsewhere.
class KYxSketchRest : public KYxAttribute
{
    TQU_META(KYxSketchRest)

public:
    KYxSketchRest();

    static kyx::SketchRest Of(const KYxObject& sketch); // empty when everything lies as it was drawn
    static void Set(KYxObject& sketch, const kyx::SketchRest& rest);

private:
    TQuValue<kyx::SketchRest> m_rest{this, {}, "rest"};
};

namespace kyx {

class SketchShape
{
public:
    // Puts the sketch into the system.
    using Add = std::function<void(SketchSystem&)>;
    using MakeExact = std::function<bool(SketchSystem&)>; // false: it isn't only values that lead the sketch elsewhere
    SketchShape(KYxObject& sketch, Add add, MakeExact makeExact)
        : m_sketch(sketch), m_add(std::move(add)), m_makeExact(std::move(makeExact))
    {
    }

    // What comes next is no change of values: the shape as drawn changes with it.
    static void MarkRedrawn(KYxObject& sketch, bool isRedrawn = true) { sketch.SetFlag(kRedrawn, isRedrawn); }
    static bool IsRedrawn(const KYxObject& sketch) { return sketch.HasState(kRedrawn); }

    // The copy has been drawn as the original is now. The same values will lead both to the same.
    static void Copy(const KYxObject& original, KYxObject& copy, const std::function<uint32_t(uint32_t)>& getCopy);

    // None when the sketch can't be so. The preparation may move and hold what is in the system.
    std::optional<SketchSystem> Solve(const Add& prepare) const;
    void Remember(const SketchSystem& solved); // once the sketch is so

private:
    static constexpr uint32_t kRedrawn = 0x10000000; // a state; no file has it

    std::optional<SketchSystem> Lead(const SketchRest& rest, const Add& prepare) const;
    SketchRest FindRest(const SketchSystem& solved) const;
    SketchRest FindExact(const SketchRest& rest) const;

    KYxObject& m_sketch;
    Add m_add;
    MakeExact m_makeExact;
};

} // namespace kyx
