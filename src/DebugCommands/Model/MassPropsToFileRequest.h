// Writes the physical properties of a part into a text file.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Component/Component.h"

class QVxMassPropsToFileRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(QVxMassPropsToFileRequest)

public:
    static constexpr double kUsualAccuracy = 0.01;    // the relative error that the values may have
    static constexpr uint32_t kAllProperties = 0xFF;  // see VYxMassPropState::EValid
    static constexpr uint32_t kWithoutInertia = 0x29; // the text ends before the moments then

    QVxMassPropsToFileRequest();
    // With `append` the file must be there already, and keeps what it holds.
    explicit QVxMassPropsToFileRequest(std::wstring outputFile, double accuracy = kUsualAccuracy, bool append = false,
                                       uint32_t properties = kAllProperties);

    JAxResult InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    JAxResult Describe(ZOxSceneDoc& document, const std::wstring& name, std::wstring& text) const;

    std::wstring m_outputFile;
    double m_accuracy;
    bool m_append;
    uint32_t m_properties;
};

// Of a part, or of each part of an assembly once. The first error, which the user was told; the other parts are written
// all the same.
JAxResult WriteAssemblyMassProps(const TQuRef<KYxComponent>& model, const std::wstring& outputFile);
