/*
 * Keeps the position of a work point and exchanges it with callers as a geometry entity.
 */
#include "ky/Point3.h"

#include "ky/Description.h"

TQU_META_IMPL(KYxPoint3, KYxGeometry3)

KYxPoint3::KYxPoint3() = default;

std::unique_ptr<PkGeEntity3d> KYxPoint3::GetGeometry() const
{
    return std::make_unique<PkGePosition3d>(m_point);
}

bool KYxPoint3::SetGeometry(const PkGeEntity3d& geometry)
{
    // The cast is unchecked, so callers must pass a PkGePosition3d, the kind that GetGeometry
    // makes.
    const PkGePoint3d& point = static_cast<const PkGePosition3d&>(geometry).point3d();
    if (point == m_point)
        return false;
    m_point = point;
    return true;
}

std::wstring KYxPoint3::Describe() const
{
    return KYxDescription(L"point", GetName()).Add(L"at", m_point);
}
