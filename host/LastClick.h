// Remembers where the user has clicked last in the views of a document, whatever the click has done, and what there was
// when he selected something, or last clicked there.
#pragma once

#include "KU/SelectionSetObserver.h"
#include "ZOUI/Command/EventTarget.h"
#include "pkge232/Curves3d.h"
#include "tqu/IDed.h"

#include <optional>

class TQuDatabase;

class LastClick : public ZOxEventTarget, private ZOxSelectionSetObserver
{
public:
    explicit LastClick(ZOxSceneDoc& document);

    // From before everything that the view showed to all that lay under the cursor, in the scene of the document.
    // Empty when it was never clicked.
    static std::optional<PkGeLine3d> In(const ZOxSceneDoc& document);
    // Whether something was selected since the object of the edited document was made. What was selected before only
    // told where it goes.
    static bool HasSelectedSince(const ZOxSceneDoc& document, const TQuIDed& object);
    // Whether he has clicked since then, for no command: a click that selects nothing has missed what he means.
    static bool HasClickedSince(const ZOxSceneDoc& document, const TQuIDed& object);

    YUxTargetStatus OnEvent(YUxEvent* event) override;

private:
    static const LastClick* Of(const ZOxSceneDoc& document);

    void OnAdd(SmartPtr<ZOxSelectionSet>) override { OnSelect(); }
    void OnAdd(SmartPtr<ZOxSelection>) override { OnSelect(); }
    void OnSelect();
    const TQuDatabase& GetEdited() const;

    ZOxSceneDoc& m_document;
    std::optional<PkGeLine3d> m_sight;
    uint32_t m_nextId = 0; // that an object would have had when something was selected
    // The same of the last click for no command, and what was edited then, which is only compared.
    uint32_t m_clickedId = 0;
    const TQuDatabase* m_clicked = nullptr;
};
