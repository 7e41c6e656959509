#include "ky/LeastChange.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {
using Array = Eigen::ArrayXd;
using Vector = Eigen::VectorXd;
using Matrix = Eigen::SparseMatrix<double>;

constexpr int kMostShrinkings = 60;
constexpr double kGood = 1e-7, kBest = 1e-10;             // what is off at the end
constexpr double kBalanced = 1e-3;                        // of the lowest price: what pulls at the change then
constexpr double kInside = 0.995;                         // of the way to the next border
constexpr double kLoosePivot = 1e-4, kStiffPivot = 1e-11; // or there would be no pivots

// The part of a change after which all are still above 0.
double FindPart(const Array& values, const Array& change)
{
    double part = 1 / kInside;
    for (Eigen::Index i = 0; i < values.size(); ++i)
        if (change[i] < 0)
            part = std::min(part, -values[i] / change[i]);
    return part * kInside;
}
} // namespace

// A linear program, solved by interior points: each value is split into what it is above and below 0, and its price
// lies between what both cost. In the end either a part or what its price leaves is 0. Until then their products shrink
// together, so that the way there stays inside.
Eigen::VectorXd kyx::FindLeastChange(const Matrix& equations, const Vector& missing, const Wishes& wishes)
{
    const auto free = equations.cols(), rows = equations.rows(), count = wishes.slopes.rows();
    const double cheapest = wishes.below.minCoeff(), size = 1 / cheapest; // of the longest
    const Vector wanted = missing / size;
    const Array values = wishes.values.array() / size;
    const Matrix slopesBack = wishes.slopes.transpose(), equationsBack = equations.transpose();

    Vector change = Vector::Zero(free), forces = Vector::Zero(rows), best;
    Array above = values.max(0) + 1, below = (-values).max(0) + 1;
    Array price = (wishes.above - wishes.below).array() / 2;
    Eigen::SimplicialLDLT<Matrix> inverse;
    double least = std::numeric_limits<double>::max();
    for (int round = 0; round < kMostShrinkings; ++round) {
        const Array left = wishes.above.array() - price, leftBelow = wishes.below.array() + price;
        const Vector pull = slopesBack * price.matrix() + equationsBack * forces;
        const Vector open = equations * change - wanted;
        const Array gaps = (wishes.slopes * change).array() + values - above + below;
        const double cost = (above * left + below * leftBelow).sum();
        const double off = std::max({cost / cheapest, open.norm(), gaps.matrix().norm()});
        const bool isBalanced = pull.norm() < kBalanced * cheapest; // or another change would cost less
        if (off < kGood && isBalanced) {
            if (off >= least) // these were the last digits
                break;
            least = off;
            best = change * size;
            if (off < kBest)
                break;
        }

        const Array stiffness = 1 / (above / left + below / leftBelow + kStiffPivot);
        const Matrix held = slopesBack * stiffness.matrix().asDiagonal() * wishes.slopes;
        std::vector<Eigen::Triplet<double>> entries;
        for (int column = 0; column < free; ++column) {
            entries.emplace_back(column, column, kLoosePivot);
            for (Matrix::InnerIterator each(held, column); each; ++each)
                entries.emplace_back(each.row(), column, each.value());
            for (Matrix::InnerIterator each(equations, column); each; ++each) {
                entries.emplace_back(free + each.row(), column, each.value());
                entries.emplace_back(column, free + each.row(), each.value());
            }
        }
        for (auto row = free; row < free + rows; ++row)
            entries.emplace_back(row, row, -kStiffPivot);
        Matrix all(free + rows, free + rows);
        all.setFromTriplets(entries.begin(), entries.end());
        inverse.compute(all);
        if (inverse.info() != Eigen::Success)
            break;

        Vector found;
        Array more, moreBelow, rise; // of the parts and the price
        const auto solve = [&](const Array& product, const Array& productBelow) {
            const Array first = product / left - above, firstBelow = productBelow / leftBelow - below;
            const Array rest = gaps - first + firstBelow;
            Vector sides(free + rows);
            sides << -pull - slopesBack * (stiffness * rest).matrix(), -open;
            found = inverse.solve(sides);
            for (int i = 0; i < 2; ++i)
                found += inverse.solve(sides - all * found);
            rise = stiffness * ((wishes.slopes * found.head(free)).array() + rest);
            more = first + above / left * rise;
            moreBelow = firstBelow - below / leftBelow * rise;
        };
        const auto findParts = [&] {
            return std::pair(std::min(FindPart(above, more), FindPart(below, moreBelow)),
                             std::min(FindPart(left, -rise), FindPart(leftBelow, rise)));
        };
        // What the straight way to the end would leave tells how much the products may shrink, and how they bend it.
        solve(Array::Zero(count), Array::Zero(count));
        auto [part, pricePart] = findParts();
        const double after = ((above + part * more) * (left - pricePart * rise) +
                              (below + part * moreBelow) * (leftBelow + pricePart * rise))
                                 .sum();
        const double product = cost / (2.0 * static_cast<double>(count)) * std::pow(after / cost, 3);
        solve(product + more * rise, product - moreBelow * rise);
        if (!found.allFinite())
            break;
        std::tie(part, pricePart) = findParts();
        change += part * found.head(free);
        above += part * more;
        below += part * moreBelow;
        forces += pricePart * found.tail(rows);
        price += pricePart * rise;
    }
    return best;
}
