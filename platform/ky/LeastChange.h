// Finds what changes when something has to.
#pragma once

#define EIGEN_MPL2_ONLY
#include <Eigen/Sparse>

namespace kyx {

// Values that are to stay 0, with what each costs for a unit above and below.
struct Wishes
{
    Eigen::SparseMatrix<double> slopes; // a row for each
    Eigen::VectorXd values, above, below;
};

// The change with which the equations, given by their slopes, get what is missing, and the wishes cost least: so as few
// of them as possible aren't fulfilled. Empty when none is found.
Eigen::VectorXd FindLeastChange(const Eigen::SparseMatrix<double>& equations, const Eigen::VectorXd& missing,
                                const Wishes& wishes);

} // namespace kyx
