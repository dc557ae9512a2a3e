#version 330
#pragma vertices screen
in vec2 at;
uniform sampler2D _MainTex;
out vec4 finalColor;

void main()
{
    finalColor = texture(_MainTex, at);
}
