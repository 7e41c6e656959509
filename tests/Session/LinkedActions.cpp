/*
 * Links or embeds a small picture, then hides, reorders, deletes or sets it up through its browser
 * entry, or drags in the view. A third of the draws add a picture; the others may come before
 * there is one.
 */
#include "RandomArea.h"
#include "Windows/Drawing/Image.h"

#include <filesystem>

namespace {
std::string GetPictureFile()
{
    // The steps below browse for this same file name, so the two have to change together.
    const std::string file = std::filesystem::temp_directory_path() / "linked.png";
    // Made once and then used again by later actions and runs.
    if (!std::filesystem::exists(file)) {
        Image image(8, 4, 0xFFFFFFFF);
        image.At(2, 1) = 0x80800000;
        image.WritePng(file);
    }
    return file;
}

const RandomArea s_linkedPictures(2, [](Dice& dice, const KYxPart& part) -> Steps {
    switch (dice.Below(6)) {
    case 0:
        return {"browse linked.png", "command ID_OLE_VISIBILITY"}; // shows or hides its picture
    case 1:
        return {"browse linked.png",
                dice.From({"command ID_OLE_BRING_FORWARD", "command ID_OLE_SEND_BACK", "key Delete"})};
    case 2:
        return {Line("drag", dice.Place(part), "to", dice.Place(part))};
    case 3:
        return {"browse linked.png", "command ID_IMAGE_PROPERTIES",
                dice.From({"push IDC_IMAGE_OPAQUE", "push IDC_IMAGE_MASK_COLOR", "push IDC_IMAGE_ALPHA"}),
                dice.From({"push IDOK", "key Esc", "undo"})};
    default:
        return {Line(dice.From({"link", "embed"}), GetPictureFile(), dice.Size(), dice.Size()), "browse linked.png",
                "command ID_OLE_VISIBILITY"};
    }
});
} // namespace
