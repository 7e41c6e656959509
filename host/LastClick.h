// Remembers where the user has clicked last in the views of a document, whatever the click has done, and what there was
// when he clicked or selected something.
#pragma once

#include "KU/SelectionSetObserver.h"
#include "ZOUI/Command/EventTarget.h"
#include "pkge232/Curves3d.h"
#include "tqu/IDed.h"

#include <optional>

class LastClick : public ZOxEventTarget, private ZOxSelectionSetObserver
{
public:
    explicit LastClick(ZOxSceneDoc& document);

    // From before everything that the view showed to all that lay under the cursor, in the scene of the document.
    // Empty when it was never clicked.
    static std::optional<PkGeLine3d> In(const ZOxSceneDoc& document);
    // Whether he has done so since the object of the edited document was made. What was selected before only told where
    // it goes.
    static bool HasClickedSince(const ZOxSceneDoc& document, const TQuIDed& object);

    YUxTargetStatus OnEvent(YUxEvent* event) override;

private:
    static const LastClick* Of(const ZOxSceneDoc& document);

    void OnAdd(SmartPtr<ZOxSelectionSet>) override { m_nextId = GetNextId(); }
    void OnAdd(SmartPtr<ZOxSelection>) override { m_nextId = GetNextId(); }
    uint32_t GetNextId() const;

    ZOxSceneDoc& m_document;
    std::optional<PkGeLine3d> m_sight;
    uint32_t m_nextId = 0, m_pressedId = 0; // that an object would have had then, and when the button went down
};
