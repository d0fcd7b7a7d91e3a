<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- The texts are English as they stand in the sources. -->
<TS version="2.1" language="en" sourcelanguage="en"/>
