// The sides from which a view can look at its document.
#pragma once

#include <cstddef>
#include <string_view>

class VOxSceneView;

constexpr std::string_view kSides[] = {"iso", "top", "bottom", "front", "back", "left", "right"};

void TurnTo(VOxSceneView& view, size_t side); // by its place in kSides
void TurnHome(VOxSceneView& view);            // to where F6 leads
void ShowAll(VOxSceneView& view);             // from the side that it looks from
// From where the active design view has been seen. Otherwise as much as the document wants its first view to show, or
// all.
void ShowFirst(VOxSceneView& view, bool isFromHome);
