// Turn a row of a family's table into a file of its own. That can't be undone, so these make no undo step; whoever places
// the member then makes one with QVxPlaceComponentReq.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Component.h"
#include "tqu/FamilyTable.h"

#include <memory>

// Executed by the family. A file that holds this very member is used again, and no other one is overwritten.
class QVxMemberRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNAMIC(QVxMemberRequest)

public:
    // Without a file it is one beside the family: plate/plate-04.qpk.
    QVxMemberRequest(const TQuRef<KYxComponent>& component, const YAZxTableFields& fields, int row,
                     const std::wstring& file);

    // The member is loaded, but no view shows it. It stays open as long as somebody holds the request.
    ZOxSceneDoc* GetMemberDocument() const { return m_member; }
    const std::wstring& GetMemberFile() const { return m_file; }

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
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
