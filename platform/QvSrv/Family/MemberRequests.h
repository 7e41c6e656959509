// Turn a row of a family's table into a file of its own. That can't be undone, so these make no undo step; whoever
// places the member then makes one with QVxPlaceComponentReq.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Component/Component.h"
#include "tqu/FamilyTable.h"

#include <memory>

// Any document can execute it: the family, or the assembly in which the member is to be placed. A file that holds this
// very member is used again, and no other one is overwritten.
class QVxMemberRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNAMIC(QVxMemberRequest)

public:
    // The fields are those of the row, with what the user has typed for it; none: as they are. Without a file it is one
    // beside the family: plate/plate-04.qpk.
    QVxMemberRequest(const TQuRef<KYxComponent>& component, const YAZxTableFields& fields, int row,
                     const std::wstring& file);
    // The one that fits the family, which is a part or an assembly.
    static SmartPtr<QVxMemberRequest> Make(const TQuRef<KYxComponent>& family, const YAZxTableFields& fields, int row,
                                           const std::wstring& file = {});

    // The member is loaded, but no view shows it. It stays open as long as somebody holds the request.
    ZOxSceneDoc* GetMemberDocument() const { return m_member; }
    const std::wstring& GetMemberFile() const { return m_file; }

    JAxResult ValidateInputs(ZOxSceneDoc* document) override; // makes the file, which no transaction could take back
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxComponent> m_component;
    std::wstring m_family; // its file, when another document executes the request
    YAZxTableFields m_fields;
    int m_row;
    std::wstring m_file;
    ZOxSceneDoc* m_member = nullptr;
    std::shared_ptr<const void> m_keepsOpen;
};

// Of a part.
class QVxFamvarSaveMemberRequest : public QVxMemberRequest
{
    DECLARE_DYNCREATE(QVxFamvarSaveMemberRequest)

public:
    explicit QVxFamvarSaveMemberRequest(const TQuRef<KYxComponent>& component = {}, const YAZxTableFields& fields = {},
                                        int row = 0, const std::wstring& file = {});
};

// Of an assembly.
class QVxElaborateMemberRequest : public QVxMemberRequest
{
    DECLARE_DYNCREATE(QVxElaborateMemberRequest)

public:
    explicit QVxElaborateMemberRequest(const TQuRef<KYxComponent>& component = {}, const YAZxTableFields& fields = {},
                                       int row = 0, const std::wstring& file = {});
};
