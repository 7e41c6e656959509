// The change request that points the references of a document to other files.
#pragma once

#include "ZOSrv/ChangeRequest.h"

#include <memory>
#include <vector>

class KYxAssembly;
class KYxFamilyMember;
class KYxPart;
class KYxSourceLink;
class ZOxOleClientItem;

// Puts files in the place of others of the same kind, all at the same time.
class QVxReplaceReferenceReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxReplaceReferenceReq)

public:
    struct Replacement // whole paths; an empty model state is the primary one
    {
        std::wstring file;
        std::wstring modelState;
        std::wstring newFile;
        std::wstring newModelState;
    };

    explicit QVxReplaceReferenceReq(std::vector<Replacement> replacements = {});

    JAxResult ValidateInputs(ZOxSceneDoc* document) override; // opens the files, which no transaction could take back
    JAxResult _Execute(ZOxSceneDoc* document) override;

    // Whether the new file can take the place. It is open then, and stays so as long as the request is there.
    JAxResult Check(const ZOxSceneDoc& document, const Replacement& replacement);

protected:
    QVxReplaceReferenceReq(uint32_t identity, std::vector<Replacement> replacements);

    void ExchangeArguments(ZOxRequestArguments& arguments) override;

    const Replacement* Find(const std::wstring& file, const std::wstring& modelState) const;
    const Replacement* Find(const KYxSourceLink& link) const;

    // The picture of an appearance, or something that the document links. All other files are documents.
    static bool IsOfOtherProgram(const std::wstring& file);
    static std::vector<const ZOxOleClientItem*> FindLinks(const ZOxSceneDoc& document, const std::wstring& file);

    // Empty when the document isn't one of that family.
    static TQuRef<KYxFamilyMember> FindMember(const ZOxSceneDoc& document, const std::wstring& familyFile);

    std::vector<Replacement> m_replacements;

private:
    JAxResult ReplaceParameterSources(ZOxSceneDoc& document) const;
    JAxResult ReplaceComponents(KYxAssembly& assembly) const;
    JAxResult ReplaceSources(ZOxSceneDoc& document, const KYxPart& part) const;

    std::vector<std::shared_ptr<const void>> m_keepsOpen;
};
