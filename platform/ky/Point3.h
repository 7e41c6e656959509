// A work point.
#pragma once

#include "ky/Geometry3.h"

// Holds one position in a TQuValue tied to its owner and hands it out by value, while SetGeometry
// stays protected.
class KYxPoint3 : public KYxGeometry3
{
    TQU_META(KYxPoint3)

public:
    KYxPoint3();

    PkGePoint3d GetPoint() const { return m_point; }
    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;

protected:
    bool SetGeometry(const PkGeEntity3d& geometry) override;

private:
    TQuValue<PkGePoint3d> m_point{this, {}, "point"};
};
