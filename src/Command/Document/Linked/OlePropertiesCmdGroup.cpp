#include "Command/Document/Linked/OlePropertiesCmdGroup.h"

#include "Command/Document/Linked/ImageProperties/ImagePropertiesCmd.h"
#include "Command/Document/Linked/OleEditLinksCmd.h"
#include "Command/Document/Linked/OleOrderCmd.h"
#include "Command/Document/Linked/OlePropertiesChangeSourceCmd.h"
#include "Command/Document/Linked/OlePropertiesEditCmd.h"
#include "Command/Document/Linked/OleVisibilityCmd.h"

QVxOlePropertiesCmdGroup::QVxOlePropertiesCmdGroup(ZOxSceneDoc* document) : ZOxDocCommandGroup(document)
{
    Add(std::make_unique<QVxOlePropertiesEditCmd>(document));
    Add(std::make_unique<QVxOlePropertiesChangeSourceCmd>(document));
    Add(std::make_unique<QVxOleVisibilityCmd>(document));
    Add(std::make_unique<QVxImagePropertiesCmd>(document));
    Add(std::make_unique<QVxOleBringForwardCmd>(document));
    Add(std::make_unique<QVxOleSendBackCmd>(document));
    Add(std::make_unique<QVxOleEditLinksCmd>(document));
}
