#version 330
#pragma vertices flat
// Only the alpha counts: outlines that show through walls leave out what has none.
out vec4 finalColor;

void main()
{
    finalColor = vec4(0.0);
}
