<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- The texts are English as they stand in the sources, but for those that need another form. -->
<TS version="2.1" language="en" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>%1 Hour left</source>
        <translation>%1 h left</translation>
    </message>
</context>
</TS>
