// The styles that a document keeps for itself. Its interface set has them, when there are any.
#pragma once

#include "pkge232/Geometry3d.h"
#include "tqu/Interface.h"

class KUxLocalStylesManager
{
public:
    // From the model towards the eye, and up, in the isometric view.
    const PkGeVector3d& GetDefaultIso() const { return m_iso; }
    const PkGeVector3d& GetDefaultIsoUpVec() const { return m_isoUp; }
    void SetDefaultIso(const PkGeVector3d& direction, const PkGeVector3d& up)
    {
        m_iso = direction;
        m_isoUp = up;
    }

private:
    PkGeVector3d m_iso{1, 1, 1};
    PkGeVector3d m_isoUp{0, 1, 0};
};

class QOxStyles : public QOxInterface
{
public:
    virtual KUxLocalStylesManager* GetLocalStylesManager() = 0;
};

constexpr JAxGUID JAxGuidForQOxStyles = JAxGUID::FromName("QOxStyles");
