#include "Change.h"

#include "Measures.h"
#include "RandomRun.h"

#include <algorithm>
#include <random>

namespace {

class Dice
{
public:
    Dice(const std::string& family, uint32_t seed)
    {
        const std::string text = family + "/" + std::to_string(seed);
        std::seed_seq numbers(text.begin(), text.end());
        m_numbers.seed(numbers);
    }

    size_t Below(size_t count) { return m_numbers() % count; }
    bool OneIn(size_t count) { return Below(count) == 0; }
    template <class T> const T& From(const std::vector<T>& choices) { return choices[Below(choices.size())]; }
    double Between(double least, double most) { return least + (most - least) * m_numbers() / std::mt19937::max(); }

private:
    std::mt19937 m_numbers;
};

struct Member
{
    const ShapeFamily& family;
    std::vector<double> sizes;

    Shape Draw() const
    {
        return family.draw([next = sizes.begin()](double, double) mutable { return *next++; });
    }
};

Member ChooseMember(const ShapeFamily& family, Dice& dice)
{
    for (size_t i = 0; i < 100; ++i) {
        Member member{family, {}};
        const Shape shape = family.draw([&](double least, double most) {
            const double step = most < 0.1 ? 0.001 : most > 2 ? 0.1 : 0.01; // as a user types it
            return member.sizes.emplace_back(std::round(dice.Between(least, most) / step) * step);
        });
        if (IsSound(shape, shape))
            return member;
    }
    throw Fault("the family can't be drawn: sides cross, or have no length");
}

// The members that measure so much, each by a change of another size.
std::vector<Shape> FindMembers(const Member& drawn, const Measure& measure, double value)
{
    constexpr double kExact = 1e-9, kStep = 1e-5;
    const Shape shape = drawn.Draw();
    std::vector<Shape> members;
    for (size_t i = 0; i < drawn.sizes.size(); ++i) {
        Member member = drawn;
        double& size = member.sizes[i];
        const auto getMissing = [&] {
            const Shape changed = member.Draw();
            return changed.size() == shape.size() ? value - measure(changed) : std::nan(""); // a side has vanished
        };
        double missing = getMissing();
        for (size_t turn = 0; turn < 20 && std::abs(missing) > kExact; ++turn) {
            size += kStep;
            size += kStep * getMissing() / (missing - getMissing());
            missing = getMissing();
        }
        Member beyond = member; // nor is the member at the brink
        beyond.sizes[i] += 0.3 * (size - drawn.sizes[i]);
        if (std::abs(missing) <= kExact && IsSound(member.Draw(), shape) && IsSound(beyond.Draw(), shape))
            members.push_back(member.Draw());
    }
    return members;
}

bool AreMeasured(const Side& side, const Side& other) // straight up or to the right
{
    const bool isBore = side.kind == Side::Circle, isOtherBore = other.kind == Side::Circle;
    if (isBore && isOtherBore)
        return side.center.x == other.center.x || side.center.y == other.center.y;
    return isBore ? RunsAlongAxis(other) : RunsAlongAxis(side) && (isOtherBore || IsParallel(side, other));
}

std::vector<ShapeSize> FindSizes(const Shape& shape)
{
    constexpr double kLeast = 0.05;
    std::vector<ShapeSize> sizes;
    for (size_t i = 0; i < shape.size(); ++i)
        for (size_t j = 0; j <= i; ++j)
            if (const ShapeSize size{i, j}; (i == j || AreMeasured(shape[i], shape[j])) && size.Of(shape) > kLeast)
                sizes.push_back(size);
    return sizes;
}

// Two sides get equal that nearly are. Openings don't go along with that as they do with a value.
bool MakeEqual(ShapeChange& change, const Member& member, Dice& dice)
{
    const Shape& drawn = change.drawn;
    std::vector<ShapeSize> pairs;
    for (size_t i = 0; i < drawn.size(); ++i) {
        if (i > 0 && !FindJoint(drawn[i - 1], drawn[i])) // another outline begins
            return false;
        for (size_t j = 0; j < i; ++j) {
            const double ratio = drawn[i].GetLength() / drawn[j].GetLength();
            const bool areAlike = ratio > 0.5 && ratio < 2 && std::abs(ratio - 1) > kSame;
            if (areAlike && RunsAlongAxis(drawn[i]) && RunsAlongAxis(drawn[j]) &&
                (IsParallel(drawn[i], drawn[j]) || FindJoint(drawn[i], drawn[j])))
                pairs.push_back({i, j});
        }
    }
    while (change.members.empty() && !pairs.empty()) {
        const auto pair = pairs.begin() + std::ptrdiff_t(dice.Below(pairs.size()));
        const auto [i, j] = change.changed = *pair;
        change.members =
            FindMembers(member, [i, j](const Shape& shape) { return shape[i].GetLength() - shape[j].GetLength(); }, 0);
        pairs.erase(pair);
    }
    return !change.members.empty();
}

void ChangeSize(ShapeChange& change, const Member& member, Dice& dice)
{
    std::vector<ShapeSize> sizes = FindSizes(change.drawn);
    for (size_t i = 0; change.members.empty(); ++i) {
        if (i == 100)
            throw Fault("no size of the family can change");
        const ShapeSize size = change.changed = dice.From(sizes);
        const double factor = dice.From<double>({0.6, 0.8, 0.9, 0.97, 1.03, 1.1, 1.25, 1.6});
        change.value = std::round(size.Of(change.drawn) * factor * 1000) / 1000;
        change.members = FindMembers(member, [size](const Shape& shape) { return size.Of(shape); }, *change.value);
    }
    change.isAtOnce = dice.OneIn(2);
    while (dice.OneIn(2)) {
        const auto keeps = [&change](const ShapeSize& size) {
            return [&change, size](const Shape& member) {
                return std::abs(size.Of(member) - size.Of(change.drawn)) < kSame;
            };
        };
        std::erase_if(sizes, [&](const ShapeSize& size) { return std::ranges::none_of(change.members, keeps(size)); });
        if (sizes.empty())
            return;
        const ShapeSize held = dice.From(sizes);
        std::erase_if(sizes, [&](const ShapeSize& size) { return size.side == held.side && size.other == held.other; });
        std::erase_if(change.members, std::not_fn(keeps(held)));
        change.held.push_back(held);
    }
}

} // namespace

double ShapeSize::Of(const Shape& shape) const
{
    const Side &one = shape[side], &two = shape[other];
    if (side == other)
        return one.kind == Side::Line ? one.GetLength() : one.GetRadius();
    if (one.kind == Side::Line)
        return GetDistance(one, two.center);
    return two.kind == Side::Line ? GetDistance(two, one.center) : one.center.distanceTo(two.center);
}

bool ShapeChange::Keeps(const Measure& measure) const
{
    const double value = measure(drawn);
    return std::ranges::all_of(members, [&](const Shape& member) { return std::abs(measure(member) - value) < kSame; });
}

ShapeChange MakeUpChange(const ShapeFamily& family, uint32_t seed)
{
    Dice dice(family.name, seed);
    const Member member = ChooseMember(family, dice);
    ShapeChange change{.drawn = member.Draw()};
    if (!dice.OneIn(4) || !MakeEqual(change, member, dice))
        ChangeSize(change, member, dice);
    return change;
}
