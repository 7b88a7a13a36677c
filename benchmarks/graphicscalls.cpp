#include "graphicscalls.h"

#include <dlfcn.h>
#include <GLES3/gl3.h>

#include <string_view>

// What a frame calls stands here before the graphics library's own functions, and passes on to them.

#define COUNTED(result, name, parameters, arguments)                                                                   \
    result name parameters                                                                                             \
    {                                                                                                                  \
        static const auto library = reinterpret_cast<decltype(&name)>(::dlsym(RTLD_NEXT, #name));                      \
        ++graphicsCalls;                                                                                               \
        drawCalls += std::string_view(#name).starts_with("glDraw");                                                    \
        return library arguments;                                                                                      \
    }

// clang-format off
COUNTED(void, glActiveTexture, (GLenum a), (a))
COUNTED(void, glBindBuffer, (GLenum a, GLuint b), (a, b))
COUNTED(void, glBindBufferBase, (GLenum a, GLuint b, GLuint c), (a, b, c))
COUNTED(void, glBindFramebuffer, (GLenum a, GLuint b), (a, b))
COUNTED(void, glBindRenderbuffer, (GLenum a, GLuint b), (a, b))
COUNTED(void, glBindTexture, (GLenum a, GLuint b), (a, b))
COUNTED(void, glBindVertexArray, (GLuint a), (a))
COUNTED(void, glBlendFuncSeparate, (GLenum a, GLenum b, GLenum c, GLenum d), (a, b, c, d))
COUNTED(void, glBlitFramebuffer, (GLint a, GLint b, GLint c, GLint d, GLint e, GLint f, GLint g, GLint h, GLbitfield i, GLenum j), (a, b, c, d, e, f, g, h, i, j))
COUNTED(void, glBufferData, (GLenum a, GLsizeiptr b, const void* c, GLenum d), (a, b, c, d))
COUNTED(void, glBufferSubData, (GLenum a, GLintptr b, GLsizeiptr c, const void* d), (a, b, c, d))
COUNTED(void, glClear, (GLbitfield a), (a))
COUNTED(void, glClearColor, (GLfloat a, GLfloat b, GLfloat c, GLfloat d), (a, b, c, d))
COUNTED(void, glColorMask, (GLboolean a, GLboolean b, GLboolean c, GLboolean d), (a, b, c, d))
COUNTED(void, glCullFace, (GLenum a), (a))
COUNTED(void, glDepthFunc, (GLenum a), (a))
COUNTED(void, glDepthMask, (GLboolean a), (a))
COUNTED(void, glDepthRangef, (GLfloat a, GLfloat b), (a, b))
COUNTED(void, glDisable, (GLenum a), (a))
COUNTED(void, glDisableVertexAttribArray, (GLuint a), (a))
COUNTED(void, glDrawElementsInstanced, (GLenum a, GLsizei b, GLenum c, const void* d, GLsizei e), (a, b, c, d, e))
COUNTED(void, glEnable, (GLenum a), (a))
COUNTED(void, glEnableVertexAttribArray, (GLuint a), (a))
COUNTED(void, glFramebufferRenderbuffer, (GLenum a, GLenum b, GLenum c, GLuint d), (a, b, c, d))
COUNTED(void, glFramebufferTexture2D, (GLenum a, GLenum b, GLenum c, GLuint d, GLint e), (a, b, c, d, e))
COUNTED(void, glFrontFace, (GLenum a), (a))
COUNTED(void, glGenerateMipmap, (GLenum a), (a))
COUNTED(void, glGetIntegerv, (GLenum a, GLint* b), (a, b))
COUNTED(GLboolean, glIsEnabled, (GLenum a), (a))
COUNTED(void, glPixelStorei, (GLenum a, GLint b), (a, b))
COUNTED(void, glPolygonOffset, (GLfloat a, GLfloat b), (a, b))
COUNTED(void, glRenderbufferStorageMultisample, (GLenum a, GLsizei b, GLenum c, GLsizei d, GLsizei e), (a, b, c, d, e))
COUNTED(void, glScissor, (GLint a, GLint b, GLsizei c, GLsizei d), (a, b, c, d))
COUNTED(void, glTexImage2D, (GLenum a, GLint b, GLint c, GLsizei d, GLsizei e, GLint f, GLenum g, GLenum h, const void* i), (a, b, c, d, e, f, g, h, i))
COUNTED(void, glTexParameteri, (GLenum a, GLenum b, GLint c), (a, b, c))
COUNTED(void, glTexSubImage2D, (GLenum a, GLint b, GLint c, GLint d, GLsizei e, GLsizei f, GLenum g, GLenum h, const void* i), (a, b, c, d, e, f, g, h, i))
COUNTED(void, glUniform1f, (GLint a, GLfloat b), (a, b))
COUNTED(void, glUniform1i, (GLint a, GLint b), (a, b))
COUNTED(void, glUniform2fv, (GLint a, GLsizei b, const GLfloat* c), (a, b, c))
COUNTED(void, glUniform3fv, (GLint a, GLsizei b, const GLfloat* c), (a, b, c))
COUNTED(void, glUniform4fv, (GLint a, GLsizei b, const GLfloat* c), (a, b, c))
COUNTED(void, glUniformMatrix4fv, (GLint a, GLsizei b, GLboolean c, const GLfloat* d), (a, b, c, d))
COUNTED(void, glUseProgram, (GLuint a), (a))
COUNTED(void, glVertexAttrib4fv, (GLuint a, const GLfloat* b), (a, b))
COUNTED(void, glVertexAttribIPointer, (GLuint a, GLint b, GLenum c, GLsizei d, const void* e), (a, b, c, d, e))
COUNTED(void, glVertexAttribPointer, (GLuint a, GLint b, GLenum c, GLboolean d, GLsizei e, const void* f), (a, b, c, d, e, f))
COUNTED(void, glViewport, (GLint a, GLint b, GLsizei c, GLsizei d), (a, b, c, d))
COUNTED(void, glInvalidateFramebuffer, (GLenum a, GLsizei b, const GLenum* c), (a, b, c))
// clang-format on
