// How a document is modeled: the steps to which drags in the scene snap. Every document with a model has them.
#pragma once

#include "tqu/Database.h"
#include "tqu/Value.h"

class KYxModelingSettings : public TQuIDed
{
    TQU_META(KYxModelingSettings)

public:
    KYxModelingSettings();

    static TQuRef<KYxModelingSettings> Of(const TQuDatabase& database); // empty when the document has none
    static void Need(TQuDatabase& database);                            // makes them when there are none

    // Expressions; an empty one leaves the step to whoever asks.
    std::wstring Get3dSnapDist() const { return m_snapDistance; }
    void Set3dSnapDist(const std::wstring& distance) { m_snapDistance = distance; }
    std::wstring Get3dSnapAngle() const { return m_snapAngle; }
    void Set3dSnapAngle(const std::wstring& angle) { m_snapAngle = angle; }

private:
    TQuValue<std::wstring> m_snapDistance{this, {}, "snapDistance"};
    TQuValue<std::wstring> m_snapAngle{this, {}, "snapAngle"};
};
