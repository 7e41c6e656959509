// An entry of a panel that is called like the object of the model for which it stands.
#pragma once

#include "Pravik/ActivatorContext.h"
#include "tqu/IDed.h"
#include "tqu/Ref.h"

class ZOxSceneDoc;

class QVxActivatorContext : public JEVxActivatorContext
{
public:
    // The name is shown while there is no other one.
    QVxActivatorContext(std::wstring id, std::wstring description, const std::wstring& name, ZOxSceneDoc* document)
        : JEVxActivatorContext(std::move(id), std::move(description), name), m_defaultName(name), m_document(document)
    {
    }

    void SetDisplayName(const std::wstring& name) { SetName(name.empty() ? m_defaultName : name); }

    static std::wstring GetBrowserLabel(const TQuRef<TQuIDed>& object); // empty when the browser doesn't show it

    // --- For other modules
    void ResetDefaultName(const std::wstring& name) { m_defaultName = name; } // from the next change on

protected:
    ZOxSceneDoc* Document() const { return m_document; }
    void ResetDisplayName(const TQuRef<TQuIDed>& object) { SetDisplayName(GetBrowserLabel(object)); }

private:
    std::wstring m_defaultName;
    ZOxSceneDoc* m_document;
};
