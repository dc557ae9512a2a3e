#version 330
uniform vec4 _Color = vec4(1.0, 1.0, 1.0, 1.0);
out vec4 finalColor;

void main()
{
    finalColor = vec4(_Color.rgb, 1.0);
}
