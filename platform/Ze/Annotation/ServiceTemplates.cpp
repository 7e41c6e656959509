// What drafting standards offer to write the same thing in different ways.
#include "JAx/Message.h"
#include "Ze/Annotation/DimBoxState.h"
#include "Ze/Annotation/Resources.h"
#include "Ze/StandardStyle.h"

#include <algorithm>

std::vector<ZExServiceTemplate> ZExStandardUtil::GetServiceRefsOfCategory(int category)
{
    std::vector<ZExServiceTemplate> templates;
    // Counts through the message codes, so these must follow each other without a gap. A
    // template's number is its place in the list, from 0; other categories give an empty list.
    if (category == ZExServiceTemplate::TolMethods)
        for (uint32_t message = MSG_ZE_TOL_PLAIN; message <= MSG_ZE_TOL_FITS_TOLERANCE; ++message)
            templates.push_back({category, int(templates.size()), JAxUtil::LoadJAxMessage(message)});
    return templates;
}

std::optional<ZExServiceTemplate> ZExStandardUtil::GetServiceTemplate(int category, std::wstring_view name)
{
    // Compares with the loaded text of the message, letter for letter; the first match wins.
    const std::vector<ZExServiceTemplate> templates = GetServiceRefsOfCategory(category);
    const auto found = std::ranges::find(templates, name, &ZExServiceTemplate::name);
    return found == templates.end() ? std::nullopt : std::optional(*found);
}
