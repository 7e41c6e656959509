/*
 * Makes selections from pathed objects through the generator for the document's type, and answers
 * questions about paths and type names.
 */
#include "KU/Selection.h"

#include "JAx/Message.h"
#include "KU/SelectionGenerator.h"

SmartPtr<JAxSelection> JAxSelection::Generate(const KUxPathedObject& object)
{
    if (object.IsEmpty())
        return nullptr;
    // The document of the path goes first; the object is asked only when the path has none.
    const TQuDatabase* database = object.Path().Database() ? object.Path().Database() : object.Object()->Database();
    const QOxDocument* document =
        database ? TQu::InterfaceSet(*database).Find<QOxDocument>(JAxGuidForQOxDocument) : nullptr;
    return document ? KUxSelectionGenerator::Generate(document->GetDocumentType(), object) : nullptr;
}

std::vector<const JAxHierPath*> ZOxSelection::GetAllHierPaths(const std::type_info& type)
{
    const JAxHierPath* path = GetHierPath(type);
    // No path gives an empty list, not one with a null in it.
    return path ? std::vector{path} : std::vector<const JAxHierPath*>();
}

std::wstring ZOxSelection::GetTypeNameString(uint32_t message)
{
    return JAxUtil::LoadJAxMessage(message);
}
