#version 330
in vec2 at;
in vec4 tint;

uniform sampler2D _MainTex;

out vec4 finalColor;

void main()
{
    finalColor = texture(_MainTex, at) * tint;
}
