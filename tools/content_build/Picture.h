#pragma once
struct Job;

// Draws an SVG file, with the palette's colours and the shapes that it pulls in, as a PNG file.
void DrawPicture(Job& job);
