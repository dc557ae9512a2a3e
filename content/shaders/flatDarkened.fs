#version 330
#pragma vertices flat
// Pictures whose colours are darkened by their alpha, as the interface keeps them.
in vec2 at;
in vec4 tint;

uniform sampler2D _MainTex;

out vec4 finalColor;

void main()
{
    vec4 color = texture(_MainTex, at);
    finalColor = vec4(color.rgb / max(color.a, 0.004), color.a) * tint;
}
