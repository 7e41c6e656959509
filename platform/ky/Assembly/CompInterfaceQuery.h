// What commands ask of the interfaces of a component. The database of each part and assembly offers it.
#pragma once

#include "ky/Assembly/CompInterface.h"
#include "tqu/Interface.h"

// One interface. A new id is empty.
struct KYxInterfaceId
{
    KYxCompInterfaceConstraint::Ref owner{}; // the object that is the interface

    bool IsEmpty() const { return !owner; }
    bool operator==(const KYxInterfaceId&) const = default;
};
using KYxInterfaceIds = std::vector<KYxInterfaceId>;

class QOxQueryCompInterface : public QOxInterface
{
public:
    enum EKind : uint32_t
    {
        Atomic = 1,
        Composite = 2,
    };

    // False when the object is no interface.
    virtual bool FindInterfaceId(const TQuRef<TQuIDed>& owner, KYxInterfaceId& id) const = 0;
    // Its position counts from 1 among those with which it stands, and so does the number of them.
    virtual TQuRef<KYxNode> GetOwner(const KYxInterfaceId& id, uint32_t* position = nullptr) const = 0;
    virtual uint32_t GetInterfaceCount(const KYxInterfaceId& id) const = 0;
    virtual bool CanReorder(const KYxInterfaceId& moved, const KYxInterfaceId& target) const = 0;
    virtual TQuRef<KYxCompInterfaceConstraint> GetInterfaceConstraint(const KYxInterfaceId& id) const = 0;
    virtual EKind GetInterfaceKind(const KYxInterfaceId& id) const = 0;

    virtual std::wstring GetName(const KYxInterfaceId& id) const = 0;
    virtual size_t GetMatchList(const KYxInterfaceId& id, std::vector<std::wstring>& names) const = 0;
    virtual KYxInterfaceUtil::EConstraintType GetConstraintType(const KYxInterfaceId& id) const = 0;
    virtual bool GetSolutionFlag(const KYxInterfaceId& id) const = 0; // the second one
    virtual bool IsFlipped(const KYxInterfaceId& id) const = 0;
    virtual bool IsSuppressed(const KYxInterfaceId& id) const = 0;
    virtual TQuRef<KYxGeometry3> GetGeometry(const KYxInterfaceId& id) const = 0;
    virtual bool GetSelectionPoint(const KYxInterfaceId& id, PkGePoint3d& point) const = 0; // false: there is none
    virtual std::wstring GetInfoText(const KYxInterfaceId& id) const = 0;                   // what is wrong with it

    virtual TQuRef<KYxReal> GetNominalParameter(const KYxInterfaceId& id) const = 0; // may be empty, as the limits
    virtual TQuRef<KYxReal> GetMinimumParameter(const KYxInterfaceId& id) const = 0;
    virtual TQuRef<KYxReal> GetMaximumParameter(const KYxInterfaceId& id) const = 0;
    virtual bool UsesNominal(const KYxInterfaceId& id) const = 0;
    virtual bool UsesMinimum(const KYxInterfaceId& id) const = 0;
    virtual bool UsesMaximum(const KYxInterfaceId& id) const = 0;

    // Modules may bring interfaces that can't be changed, or whose values are no parameters.
    virtual bool IsReadOnly(const KYxInterfaceId&) const { return false; }
    virtual bool HasNumericValues(const KYxInterfaceId&) const { return false; }
    virtual double GetNominalValue(const KYxInterfaceId&) const { return 0; }
    virtual double GetMinimumValue(const KYxInterfaceId&) const { return 0; }
    virtual double GetMaximumValue(const KYxInterfaceId&) const { return 0; }
};
constexpr JAxGUID JAxGuidForQOxQueryCompInterface = JAxGUID::FromName("QOxQueryCompInterface");

// Is there where interfaces can be changed: by the requests of QvSrv/Interface.
class QOxManageCompInterface : public QOxInterface
{
};
constexpr JAxGUID JAxGuidForQOxManageCompInterface = JAxGUID::FromName("QOxManageCompInterface");

class KYxCompInterfaceQuery : public QOxQueryCompInterface, public TQuInterface
{
public:
    explicit KYxCompInterfaceQuery(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxQueryCompInterface) {}

    bool FindInterfaceId(const TQuRef<TQuIDed>& owner, KYxInterfaceId& id) const override;
    TQuRef<KYxNode> GetOwner(const KYxInterfaceId& id, uint32_t* position) const override;
    uint32_t GetInterfaceCount(const KYxInterfaceId& id) const override;
    bool CanReorder(const KYxInterfaceId& moved, const KYxInterfaceId& target) const override;
    TQuRef<KYxCompInterfaceConstraint> GetInterfaceConstraint(const KYxInterfaceId& id) const override;
    EKind GetInterfaceKind(const KYxInterfaceId& id) const override;
    std::wstring GetName(const KYxInterfaceId& id) const override;
    size_t GetMatchList(const KYxInterfaceId& id, std::vector<std::wstring>& names) const override;
    KYxInterfaceUtil::EConstraintType GetConstraintType(const KYxInterfaceId& id) const override;
    bool GetSolutionFlag(const KYxInterfaceId& id) const override;
    bool IsFlipped(const KYxInterfaceId& id) const override;
    bool IsSuppressed(const KYxInterfaceId& id) const override;
    TQuRef<KYxGeometry3> GetGeometry(const KYxInterfaceId& id) const override;
    bool GetSelectionPoint(const KYxInterfaceId& id, PkGePoint3d& point) const override;
    std::wstring GetInfoText(const KYxInterfaceId& id) const override;
    TQuRef<KYxReal> GetNominalParameter(const KYxInterfaceId& id) const override;
    TQuRef<KYxReal> GetMinimumParameter(const KYxInterfaceId& id) const override;
    TQuRef<KYxReal> GetMaximumParameter(const KYxInterfaceId& id) const override;
    bool UsesNominal(const KYxInterfaceId& id) const override;
    bool UsesMinimum(const KYxInterfaceId& id) const override;
    bool UsesMaximum(const KYxInterfaceId& id) const override;
};

class KYxCompInterfaceManager : public QOxManageCompInterface, public TQuInterface
{
public:
    explicit KYxCompInterfaceManager(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxManageCompInterface)
    {
    }
};
